using Base;
using Engine;

namespace TestHelpers;

/// <summary>Base class of tests that need a fresh engine without a window, an empty content folder and a list of logged errors.</summary>
public abstract class EngineTest : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory();
    readonly ContentFiles shipped = Resources.Files;

    protected readonly List<string> Errors = [];

    protected EngineTest()
    {
        Loop.Reset();
        Loop.Log = new Log(null);
        Loop.Log.MessageLogged += (level, message) => { if (level == LogLevel.Error) Errors.Add(message); };
        Resources.Files = new ContentFiles(folder.FullName);
        Resources.Reset();
        Templates.Reset();
        ComponentCatalogue.Add(GetType().Assembly);
    }

    protected static void UseShippedContent()
    {
        Resources.Files = ContentFiles.Shipped;
        Resources.Reset();
    }

    /// <summary>Writes a template ("UI/Button"), a scene ("Scene/Room"), an animator or a clip into the test's content.</summary>
    protected void Write(string name, string xml)
    {
        var isTemplate = name.Split('/')[0] is not ("Scene" or "Animator" or "Clip" or "Video" or "Material");
        var path = Path.Combine(folder.FullName, "Bundles", isTemplate ? "Prefabs" : "", name + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, xml);
        Resources.Files.Refresh();
        Templates.Reset();
    }

    /// <summary>Returns a copy with up to eight wrong bytes, whose end is sometimes missing.</summary>
    protected static byte[] Damage(byte[] whole, Random random)
    {
        var file = (byte[])whole.Clone();
        for (var hits = random.Next(1, 9); hits > 0; hits--)
        {
            // Damage near the beginning, where the headers are, is the most effective.
            var end = random.Next(2) == 0 ? Math.Min(200, file.Length) : file.Length;
            file[random.Next(end)] = (byte)random.Next(256);
        }
        return random.Next(5) == 0 ? file[..random.Next(file.Length)] : file;
    }

    public virtual void Dispose()
    {
        Loop.Reset();
        Loop.Log = Log.Console;
        Preferences.Current = new Preferences();
        Resources.Files = shipped;
        Resources.Reset();
        Templates.Reset();
        folder.Delete(true);
    }
}
