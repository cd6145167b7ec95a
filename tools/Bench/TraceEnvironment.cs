using System.Security.Cryptography;
using System.Text;
using Base;
using Common;
using KeelNetExt;
using Server;

namespace Bench;

/// <summary>
/// What a traced match or lobby needs: a manual clock, random numbers with fixed seeds, an empty store, and a single connection that
/// records what all clients get.
/// </summary>
sealed class TraceEnvironment : IDisposable
{
    readonly List<string> problems = [];

    /// <param name="seed">The seed for the server's random numbers.</param>
    /// <param name="choiceSeed">The seed for what the players choose.</param>
    public TraceEnvironment(int seed, int choiceSeed)
    {
        Log.MessageLogged += (level, message) =>
        {
            if (level >= LogLevel.Warning) problems.Add(message);
        };
        Host.Current = new Host { Time = Clock, Log = Log, Random = new Random(seed), Content = Host.Current.Content };
        Random = new Random(choiceSeed);
        Store = DataStore.Open(Path.Combine(Folder, "server.db"));
        RobotAccounts.CreateMissing(Store.Accounts);
    }

    public ManualClock Clock { get; } = new();
    public Log Log { get; } = new(null);
    public Random Random { get; }
    public string Folder { get; } = Directory.CreateTempSubdirectory("trace").FullName;
    public DataStore Store { get; }
    public Outbox Outbox { get; } = new();
    public TrafficHash Traffic { get; } = new();

    public Link NewLink() => new(Traffic, new(0, 0), new(0, 0), [], new());

    /// <summary>Adds a person to the store.</summary>
    public Player Add(int number, int rank)
    {
        var person = NewPlayer.Create(100 + number, $"person{number}");
        person.Name = $"Person {number}";
        person.Rank = rank;
        Store.Accounts.Add(person.Id, new Account { Player = person });
        return person;
    }

    public T AnyOf<T>(IReadOnlyList<T> things) => things[Random.Next(things.Count)];

    /// <summary>Returns a random member of an enumeration.</summary>
    public object AnyOf(Type kind)
    {
        var members = Enum.GetValues(kind);
        return members.GetValue(Random.Next(members.Length))!;
    }

    public void AddProblem(string message) => problems.Add(message);

    /// <summary>
    /// Summarises what has gone wrong, with each kind of problem once. The next random number is included, because it shows whether two
    /// runs have used equally many.
    /// </summary>
    public string SummariseProblems(int maxCount)
    {
        var kinds = problems.Select(message => message.Split('\n')[0]).Distinct().Take(maxCount);
        return $"next {Host.Current.Random.Next()}, {problems.Count} complaints {string.Join(" | ", kinds)}";
    }

    public void Dispose()
    {
        Store.Dispose();
        Directory.Delete(Folder, recursive: true);
    }
}

/// <summary>Computes a hash of everything that is sent to clients.</summary>
sealed class TrafficHash() : Connection([], TimeProvider.System)
{
    readonly IncrementalHash hash = IncrementalHash.CreateHash(HashAlgorithmName.MD5);

    public long Bytes { get; private set; }
    public string Sum => Convert.ToHexString(hash.GetCurrentHash());

    public void Add(string text) => hash.AppendData(Encoding.UTF8.GetBytes(text));

    public override void Connect(string ip, int port) { }
    protected override void Release() { }

    public override void Send(ReadOnlySpan<byte> bytes)
    {
        // Skip this message, because its cookie is different in each run.
        if (BitConverter.ToInt32(bytes[8..]) == MsgType.LOBBY_GAME_START) return;
        Bytes += bytes.Length;
        hash.AppendData(bytes);
    }
}
