using Base;
using Common;
using KeelNetExt;
using Microsoft.Data.Sqlite;
using Server;

namespace NetTests;

/// <summary>What the server makes of the files that it finds.</summary>
public sealed class DataTests : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix");
    readonly List<string> errors = [];
    readonly ServerOptions options;

    public DataTests()
    {
        var clock = new ManualClock();
        var log = new Log(null);
        log.MessageLogged += (level, message) => { if (level == LogLevel.Error) errors.Add(message); };
        options = new ServerOptions { DataFolder = folder.FullName, Port = 1, Time = clock, Network = new MemoryNetwork(clock), Log = log };
    }

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void Damaged_accounts_are_put_aside_and_new_ones_begin()
    {
        byte[] damaged = [.. Enumerable.Range(0, 9000).Select(i => (byte)(i * 7))];
        File.WriteAllBytes(Path.Combine(folder.FullName, "server.db"), damaged);
        using (new PracticeServer(options)) { }
        Assert.Equal(damaged, File.ReadAllBytes(folder.GetFiles("server.db.broken-*").Single().FullName));
        Assert.Contains("server.db", Assert.Single(errors));
        using (new PracticeServer(options)) { }
        Assert.Single(errors);
    }

    [Fact]
    public void A_damaged_page_costs_only_what_stood_on_it()
    {
        const int pageSize = 4096, firstOfAccounts = 6, count = 30;
        Host.Current = new Host { Log = options.Log };
        var file = Path.Combine(folder.FullName, "server.db");
        using (var store = DataStore.Open(file))
        {
            for (var id = 1; id <= count; id++) store.Accounts.Add(id, new Account { Password = new string('x', 1000) });
            store.Commit();
        }
        using (var database = File.OpenWrite(file))
        {
            database.Position = (firstOfAccounts + 3) * pageSize;
            database.Write(new byte[pageSize]);
        }
        using (var store = DataStore.Open(file))
        {
            var lost = Enumerable.Range(1, count).Where(id => store.Accounts.Find(id) == null).ToList();
            Assert.InRange(lost.Count, 1, 4);
            Assert.Contains($"accounts {lost[0]}", Assert.Single(errors));
        }
        using (var store = DataStore.Open(file)) Assert.True(store.Accounts.All.Count >= count - 4);
        Assert.Single(errors);
    }

    [Fact]
    public void When_all_have_gone_home_the_file_of_the_accounts_holds_everything_by_itself()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        // Somebody else looks into the file for a while.
        using (var reader = new SqliteConnection($"Data Source={Path.Combine(world.DataFolder, "server.db")};Pooling=False"))
        {
            reader.Open();
            using var command = reader.CreateCommand();
            command.CommandText = "SELECT id FROM accounts";
            using var rows = command.ExecuteReader();
            Assert.True(rows.Read());
            Assert.Equal(0, anna.Rename("Anna"));
            anna.Leave();
            world.Run(Const.PLAYER_OFFLINE_DISCONNECT_TIME + 3);
        }
        world.Run(2);
        var copy = Path.Combine(folder.FullName, "server.db");
        File.Copy(Path.Combine(world.DataFolder, "server.db"), copy);
        using var store = DataStore.Open(copy);
        Assert.Equal("Anna", store.Accounts.Find(anna.Id)?.Player.Name);
    }

    [Fact]
    public void Who_played_a_toy_or_look_that_this_version_lacks_plays_another()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        var own = ben.Player!.CharacterClassId;
        Set(anna, "CharacterClassId", "999");
        Set(ben, "SelectedCharacterSkinId", $"json('{{\"{own}\": 9999}}')");
        world.KillServer();
        foreach (var player in (LinkPlayer[])[anna, ben]) Assert.Equal(own, MatchClient.Start(player.LogIn()).Me!.Info.ClassId);

        void Set(LinkPlayer player, string field, string value) =>
            world.ChangeAccounts($"UPDATE accounts SET record = json_set(record, '$.Player.{field}', {value}) WHERE id = {player.Id}");
    }

    [Fact]
    public void One_account_that_cannot_be_read_is_named_and_costs_nobody_his()
    {
        using (new PracticeServer(options)) { }
        TestWorld.ChangeAccounts(folder.FullName, "UPDATE accounts SET record = '{' WHERE id = 3");
        var refusal = Assert.Throws<IOException>(() => new PracticeServer(options));
        Assert.Contains($"Record 3 of accounts in {Path.Combine(folder.FullName, "server.db")}", refusal.Message);
        Assert.Single(folder.GetFiles("server.db*"));
    }

    [Fact]
    public void Two_servers_never_share_their_data()
    {
        using var first = new PracticeServer(options);
        Assert.Throws<DataInUseException>(() => new PracticeServer(options with { Port = 2 }));
        // Not even when somebody has tidied up.
        File.Delete(Path.Combine(folder.FullName, "server.lock"));
        for (var step = 0; step < PracticeServer.StepsPerSecond; step++) first.Step();
        Assert.Throws<DataInUseException>(() => new PracticeServer(options with { Port = 2 }));
    }
}
