/*
 * Queues thirty hashes for one address and then one for another, and runs the completion callbacks
 * on the test's own thread until the second address is served.
 */
using System.Collections.Concurrent;
using System.Net;
using Server;

namespace ServerTests;

public class PasswordTests
{
    [Fact]
    public void A_client_that_tries_many_passwords_only_delays_itself()
    {
        var (flooder, newcomer) = (IPAddress.Parse("10.0.0.1"), IPAddress.Parse("10.0.0.2"));
        using var callbacks = new BlockingCollection<Action>();
        using var passwords = new PasswordHasher(callbacks.Add, isSynchronous: false);
        var completed = new List<IPAddress>();
        for (var i = 0; i < 30; i++) passwords.Hash(flooder, "guess", _ => completed.Add(flooder));
        passwords.Hash(newcomer, "secret", _ => completed.Add(newcomer));
        while (!completed.Contains(newcomer)) callbacks.Take()();
        // The newcomer is in the list too, so at most eight guesses may finish first.
        Assert.True(completed.Count < 10, $"The newcomer had to wait for {completed.Count - 1} others.");
    }
}
