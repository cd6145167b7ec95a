using Base;
using Common;

namespace WireTests.Config;

/// <summary>A temporary folder of test configuration files, which this thread reads until it is disposed. Keeps the log messages.</summary>
sealed class TestConfig : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tumblix-config-").FullName;
    readonly Host before = Host.Current;

    /// <param name="list">Path of the list that names the files, relative to the configuration folder.</param>
    public TestConfig(string list, params (string File, string Text)[] files)
    {
        var main = Path.GetDirectoryName(list)!;
        foreach (var (file, text) in files) Write(Path.Combine(main, file), text);
        Write(list, string.Concat(files.Where(file => !file.File.Contains('/')).Select(file => file.File + "\n\n")));
        var log = new Log(null);
        log.MessageLogged += (_, message) => Logged.Add(message);
        Host.Current = new Host { Content = new ContentFiles(folder), Log = log };
    }

    public List<string> Logged { get; } = [];

    public void Dispose()
    {
        Host.Current = before;
        Directory.Delete(folder, recursive: true);
    }

    void Write(string file, string text)
    {
        var path = Path.Combine(folder, Const.CONFIG_PATH, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
