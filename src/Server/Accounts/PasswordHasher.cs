using System.Net;
using System.Security.Cryptography;
using System.Text;
using Konscious.Security.Cryptography;

namespace Server;

/// <summary>Makes and checks the hashes of passwords. Each takes a while on purpose, so a thread of its own does it.</summary>
sealed class PasswordHasher : IDisposable
{
    const int SaltLength = 16, HashLength = 32;
    const int Kibibytes = 19456, Iterations = 2;

    /// <summary>What waits, by who asked. They take turns, so that whoever asks for much keeps only himself waiting.</summary>
    readonly OrderedDictionary<IPAddress, Queue<Action>> waiting = [];
    readonly SemaphoreSlim queuedJobs = new(0);
    readonly Thread? thread;
    volatile bool stopped;
    readonly Action<Action> post;

    /// <param name="post">Takes the answers back to the server's loop.</param>
    /// <param name="atOnce">Does the work inside the call, for a server whose clock is turned by hand.</param>
    public PasswordHasher(Action<Action> post, bool atOnce)
    {
        this.post = post;
        if (atOnce) return;
        thread = new Thread(Run) { Name = "Passwords", IsBackground = true };
        thread.Start();
    }

    /// <summary>Hashes a new password with a salt of its own.</summary>
    public void Hash(IPAddress sender, string password, Action<string> done) => Do(sender, () =>
    {
        var salt = RandomNumberGenerator.GetBytes(SaltLength);
        var hash = Convert.ToBase64String([.. salt, .. Compute(password, salt)]);
        post(() => done(hash));
    });

    public void Check(IPAddress sender, string password, string hash, Action<bool> done) => Do(sender, () =>
    {
        var bytes = new byte[SaltLength + HashLength];
        // A damaged hash fits no password.
        var right = Convert.TryFromBase64String(hash, bytes, out var length) && length == bytes.Length
            && CryptographicOperations.FixedTimeEquals(bytes.AsSpan(SaltLength), Compute(password, bytes[..SaltLength]));
        post(() => done(right));
    });

    public void Dispose()
    {
        stopped = true;
        queuedJobs.Release();
        thread?.Join();
        queuedJobs.Dispose();
    }

    void Do(IPAddress sender, Action piece)
    {
        if (thread == null)
        {
            piece();
            return;
        }
        lock (waiting)
        {
            if (!waiting.TryGetValue(sender, out var his)) waiting.Add(sender, his = []);
            his.Enqueue(piece);
        }
        queuedJobs.Release();
    }

    void Run()
    {
        while (true)
        {
            queuedJobs.Wait();
            if (stopped) return;
            var piece = Next();
            piece();
        }
    }

    /// <summary>Takes a piece of whoever is first, who then goes to the end of the row.</summary>
    Action Next()
    {
        lock (waiting)
        {
            var (sender, his) = waiting.GetAt(0);
            waiting.RemoveAt(0);
            var piece = his.Dequeue();
            if (his.Count > 0) waiting.Add(sender, his);
            return piece;
        }
    }

    static byte[] Compute(string password, byte[] salt)
    {
        using var argon = new Argon2id(Encoding.UTF8.GetBytes(password))
        {
            Salt = salt, MemorySize = Kibibytes, Iterations = Iterations, DegreeOfParallelism = 1,
        };
        return argon.GetBytes(HashLength);
    }
}
