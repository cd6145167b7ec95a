/*
 * Writes the given files to a new folder and points Host.Current at it, so code that reads its
 * configuration through the host sees just these files. Disposing puts the earlier host back.
 */
using Base;
using Common;

namespace RulesTests;

/// <summary>A temporary folder of test configuration files, which this thread reads until it is disposed. Keeps the log messages.</summary>
sealed class TestContent : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tumblix-rules-").FullName;
    /// <summary>
    /// Initializers run before the constructor body, so this is still the host that the constructor
    /// is about to replace.
    /// </summary>
    readonly Host before = Host.Current;

    public TestContent(params (string File, string Text)[] files)
    {
        foreach (var (file, text) in files)
        {
            var path = Path.Combine(folder, "Bundles/Config", file);
            // File names may contain a subfolder, such as Animation/bad.txt.
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }
        var log = new Log(null);
        log.MessageLogged += (_, message) => Logged.Add(message);
        Host.Current = new Host { Content = new ContentFiles(folder), Log = log };
    }

    public List<string> Logged { get; } = [];

    public string PathOf(string file) => Path.Combine(folder, file);

    public void Dispose()
    {
        // Switches the host back first, so that it no longer refers to the folder when that is
        // deleted.
        Host.Current = before;
        Directory.Delete(folder, recursive: true);
    }
}
