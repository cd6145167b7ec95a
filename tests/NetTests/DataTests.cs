using Base;
using KeelNetExt;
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
        var (clock, log) = (new HandClock(), new Log(null));
        log.Written += (level, message) => { if (level == LogLevel.Error) errors.Add(message); };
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
    public void Two_servers_never_share_their_data()
    {
        using var first = new PracticeServer(options);
        Assert.Throws<IOException>(() => new PracticeServer(options with { Port = 2 }));
    }
}
