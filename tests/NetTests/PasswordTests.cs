/*
 * Thirty guesses from one address and one password from another are queued, and the finished
 * answers are run one by one on the test's thread until the second address has had its turn.
 */
using System.Collections.Concurrent;
using System.Net;
using Server;

namespace NetTests;

public class PasswordTests
{
    [Fact]
    public void Who_tries_many_passwords_keeps_only_himself_waiting()
    {
        var (flooder, newcomer) = (IPAddress.Parse("10.0.0.1"), IPAddress.Parse("10.0.0.2"));
        using var answers = new BlockingCollection<Action>();
        using var passwords = new PasswordHasher(answers.Add, atOnce: false);
        var done = new List<IPAddress>();
        for (var i = 0; i < 30; i++) passwords.Hash(flooder, "guess", _ => done.Add(flooder));
        passwords.Hash(newcomer, "secret", _ => done.Add(newcomer));
        while (!done.Contains(newcomer)) answers.Take()();
        // The newcomer is in the list too, so at most eight others may have come before him.
        Assert.True(done.Count < 10, $"The newcomer had to wait for {done.Count - 1} others.");
    }
}
