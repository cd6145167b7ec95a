using System.Net;
using System.Security.Cryptography;
using System.Text;
using Common;
using Konscious.Security.Cryptography;

namespace Server;

/// <summary>Hashes and checks passwords on a separate thread, because each one takes a while on purpose.</summary>
sealed class PasswordHasher : IDisposable
{
    const int SaltLength = 16, HashLength = 32;
    const int Kibibytes = 19456, Iterations = 2;

    /// <summary>
    /// Waiting jobs by the address of their sender. Senders take turns, so that a sender with many jobs doesn't delay the others.
    /// </summary>
    readonly OrderedDictionary<IPAddress, Queue<Action>> waitingJobs = [];
    readonly SemaphoreSlim queuedJobs = new(0);
    readonly Thread? thread;
    volatile bool stopped;
    readonly Action<Action> post;

    /// <param name="post">Runs an action on the server's loop.</param>
    /// <param name="isSynchronous">Whether to do the work inside the call, for servers with a manual clock.</param>
    public PasswordHasher(Action<Action> post, bool isSynchronous)
    {
        this.post = post;
        if (isSynchronous) return;
        thread = new Thread(Run) { Name = "Passwords", IsBackground = true };
        thread.Start();
    }

    /// <summary>Hashes a new password with a new salt.</summary>
    public void Hash(IPAddress sender, string password, Action<string> done) => RunOrEnqueue(sender, () =>
    {
        var salt = RandomNumberGenerator.GetBytes(SaltLength);
        var hash = Convert.ToBase64String([.. salt, .. ComputeHash(password, salt)]);
        post(() => done(hash));
    });

    public void Check(IPAddress sender, string password, string hash, Action<bool> done) => RunOrEnqueue(sender, () =>
    {
        var bytes = new byte[SaltLength + HashLength];
        // A corrupt hash matches no password.
        var isMatch = Convert.TryFromBase64String(hash, bytes, out var length) && length == bytes.Length
            && CryptographicOperations.FixedTimeEquals(bytes.AsSpan(SaltLength), ComputeHash(password, bytes[..SaltLength]));
        post(() => done(isMatch));
    });

    public void Dispose()
    {
        stopped = true;
        queuedJobs.Release();
        thread?.Join();
        queuedJobs.Dispose();
    }

    void RunOrEnqueue(IPAddress sender, Action job)
    {
        if (thread == null)
        {
            job();
            return;
        }
        lock (waitingJobs)
        {
            if (!waitingJobs.TryGetValue(sender, out var jobs)) waitingJobs.Add(sender, jobs = []);
            jobs.Enqueue(job);
        }
        queuedJobs.Release();
    }

    void Run()
    {
        while (true)
        {
            queuedJobs.Wait();
            if (stopped) return;
            var job = DequeueJob();
            // An unhandled exception on this thread would end the whole server.
            try { job(); }
            catch (Exception error) { post(() => Host.Current.Log.Error($"A password could not be checked or stored: {error}")); }
        }
    }

    /// <summary>Removes a job of the first sender, who then moves to the end of the queue.</summary>
    Action DequeueJob()
    {
        lock (waitingJobs)
        {
            var (sender, jobs) = waitingJobs.GetAt(0);
            waitingJobs.RemoveAt(0);
            var job = jobs.Dequeue();
            if (jobs.Count > 0) waitingJobs.Add(sender, jobs);
            return job;
        }
    }

    static byte[] ComputeHash(string password, byte[] salt)
    {
        using var argon = new Argon2id(Encoding.UTF8.GetBytes(password))
        {
            Salt = salt, MemorySize = Kibibytes, Iterations = Iterations, DegreeOfParallelism = 1,
        };
        return argon.GetBytes(HashLength);
    }
}
