using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Konscious.Security.Cryptography;

namespace Server;

/// <summary>Makes and checks the hashes of passwords. Each takes a while on purpose, so a thread of its own does it.</summary>
sealed class Passwords : IDisposable
{
    const int SaltLength = 16, HashLength = 32;
    const int Kibibytes = 19456, Passes = 2;

    readonly BlockingCollection<Action> work = [];
    readonly Thread? thread;
    readonly Action<Action> post;

    /// <param name="post">Takes the answers back to the server's loop.</param>
    /// <param name="atOnce">Does the work inside the call, for a server whose clock is turned by hand.</param>
    public Passwords(Action<Action> post, bool atOnce)
    {
        this.post = post;
        if (atOnce) return;
        thread = new Thread(() => { foreach (var piece in work.GetConsumingEnumerable()) piece(); }) { Name = "Passwords", IsBackground = true };
        thread.Start();
    }

    /// <summary>Hashes a new password with a salt of its own.</summary>
    public void Hash(string password, Action<string> done) => Do(() =>
    {
        var salt = RandomNumberGenerator.GetBytes(SaltLength);
        var hash = Convert.ToBase64String([.. salt, .. Compute(password, salt)]);
        post(() => done(hash));
    });

    public void Check(string password, string hash, Action<bool> done) => Do(() =>
    {
        var bytes = new byte[SaltLength + HashLength];
        // A damaged hash fits no password.
        var right = Convert.TryFromBase64String(hash, bytes, out var length) && length == bytes.Length
            && CryptographicOperations.FixedTimeEquals(bytes.AsSpan(SaltLength), Compute(password, bytes[..SaltLength]));
        post(() => done(right));
    });

    public void Dispose()
    {
        work.CompleteAdding();
        thread?.Join();
        work.Dispose();
    }

    void Do(Action piece)
    {
        if (thread == null) piece();
        else work.Add(piece);
    }

    static byte[] Compute(string password, byte[] salt)
    {
        using var argon = new Argon2id(Encoding.UTF8.GetBytes(password))
        {
            Salt = salt, MemorySize = Kibibytes, Iterations = Passes, DegreeOfParallelism = 1,
        };
        return argon.GetBytes(HashLength);
    }
}
