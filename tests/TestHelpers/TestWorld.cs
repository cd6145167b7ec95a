using System.Text.Json;
using Base;
using Common;
using KeelNetExt;
using Microsoft.Data.Sqlite;
using Server;

namespace TestHelpers;

/// <summary>A server and players on an in-memory network, with a clock that only advances when the test runs steps.</summary>
sealed class TestWorld : IDisposable
{
    const int Port = 1000;

    static readonly JsonSerializerOptions json = new() { IncludeFields = true, IgnoreReadOnlyProperties = true };

    readonly List<TestPlayer> players = [];
    readonly List<string> folders = [];
    readonly int seed;
    PracticeServer server;

    public TestWorld(params string[] gameMasters) : this(1, gameMasters) { }

    /// <param name="seed">The same seed reproduces the same run.</param>
    public TestWorld(int seed, params string[] gameMasters)
    {
        this.seed = seed;
        Network = new MemoryNetwork(Clock);
        GameMasters = gameMasters;
        var log = new Log(null);
        log.MessageLogged += (level, message) => { if (level != LogLevel.Info) Log.Add($"{level}: {message}"); };
        Host.Current = new Host { Time = Clock, Log = log, Random = new Random(seed) };
        server = Start(NewFolder());
    }

    public ManualClock Clock { get; } = new();
    public MemoryNetwork Network { get; }

    /// <summary>Everything above the level Info that the server and the players have logged.</summary>
    public List<string> Log { get; } = [];

    /// <summary>Part of the errors that the test provokes. Any other error fails the test.</summary>
    public string? ExpectedError { get; set; }

    /// <summary>The matches that run on the server.</summary>
    public IReadOnlyList<Server.Match> Matches => server.Matches.Running;

    /// <summary>The requests that the lobby and matches accept.</summary>
    public IEnumerable<(int Number, Type Record)> LobbyRequests => server.Lobby.Requests.RequestTypes;
    public IEnumerable<(int Number, Type Record)> MatchRequests => server.Matches.Requests.RequestTypes;

    public string DataFolder => server.DataFolder;

    /// <summary>User names of the game masters. A change takes effect when the server is started again.</summary>
    public string[] GameMasters { get; set; }

    public TestPlayer NewPlayer(string userName, string password = "secret")
    {
        var player = new TestPlayer(userName, Port, new Runner(new KcpTransport(Clock, Network)), Step) { Password = password };
        players.Add(player);
        return player;
    }

    /// <summary>
    /// Logs in a player and awards enough experience, medals and money to unlock everything. The player must be a game master.
    /// </summary>
    public TestPlayer NewVeteran(string userName)
    {
        var player = NewPlayer(userName).LogIn();
        Assert.Equal(0, player.Award(PlayerItemType.Exp, 10000));
        Assert.Equal(0, player.Award(PlayerItemType.Medal, 50));
        Assert.Equal(0, player.Award(PlayerItemType.Money, 1000));
        return player;
    }

    public void Step()
    {
        Clock.Advance(1.0 / PracticeServer.StepsPerSecond);
        server.Step();
        foreach (var player in players) player.Update();
    }

    public void Run(double seconds)
    {
        for (var left = seconds * PracticeServer.StepsPerSecond; left > 0; left--) Step();
    }

    /// <summary>Kills the server without warning and starts another one with the files on disk.</summary>
    public void KillServer()
    {
        Network.LocalAddress = System.Net.IPAddress.Loopback;
        var folder = CopyDatabase();
        server.Dispose();
        server = Start(folder);
    }

    /// <summary>Changes accounts in the database without the server's knowledge.</summary>
    /// <returns>The number of accounts changed.</returns>
    public int ChangeAccounts(string sql) => ChangeAccounts(DataFolder, sql);

    public static int ChangeAccounts(string dataFolder, string sql)
    {
        using var database = new SqliteConnection($"Data Source={Path.Combine(dataFolder, "server.db")};Pooling=False");
        database.Open();
        using var command = database.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteNonQuery();
    }

    /// <summary>Returns the records that the server has changed but not saved: a restart would undo these changes.</summary>
    public List<string> FindUnsavedRecords()
    {
        using var saved = DataStore.Open(Path.Combine(CopyDatabase(), "server.db"));
        return [.. Records(server.Store).Except(Records(saved))];
    }

    static IEnumerable<string> Records(DataStore store)
    {
        IEnumerable<object> records = [.. store.Accounts.All, .. store.Teams.All, .. store.Channels.All];
        return records.Select(record => JsonSerializer.Serialize(record, json));
    }

    public void Dispose()
    {
        server.Dispose();
        foreach (var folder in folders) Directory.Delete(folder, recursive: true);
        var errors = Log.Where(line => line.StartsWith($"{LogLevel.Error}"));
        if (ExpectedError != null) errors = errors.Where(line => !line.Contains(ExpectedError));
        var faults = string.Join('\n', errors.Distinct());
        Assert.True(faults == "", faults);
    }

    PracticeServer Start(string folder) => new(new ServerOptions
    {
        DataFolder = folder, Port = Port, Time = Clock, Log = Host.Current.Log, Random = new Random(seed), Network = Network,
        GameMasters = GameMasters, ShowsDebugTags = true, IsDedicated = true,
    });

    /// <summary>Copies the database as a killed server would leave it.</summary>
    string CopyDatabase()
    {
        var folder = NewFolder();
        foreach (var file in new DirectoryInfo(DataFolder).EnumerateFiles("server*.db*")) file.CopyTo(Path.Combine(folder, file.Name));
        return folder;
    }

    string NewFolder()
    {
        folders.Add(Directory.CreateTempSubdirectory("tumblix").FullName);
        return folders[^1];
    }
}
