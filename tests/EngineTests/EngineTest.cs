using Base;
using Engine;

namespace EngineTests;

/// <summary>A fresh engine without a window, with a content folder of its own and a log that is kept.</summary>
public abstract class EngineTest : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory();
    readonly ContentFiles shipped = Resources.Files;

    protected readonly List<string> Errors = [];

    protected EngineTest()
    {
        Loop.Reset();
        Loop.Log = new Log(null);
        Loop.Log.Written += (level, message) => { if (level == LogLevel.Error) Errors.Add(message); };
        Resources.Files = new ContentFiles(folder.FullName);
        Resources.Reset();
        Templates.Reset();
        ComponentCatalogue.Add(typeof(EngineTest).Assembly);
    }

    /// <summary>Writes a template ("UI/Button"), a scene ("Scene/Room"), an animator or a clip into the test's content.</summary>
    protected void Write(string name, string xml)
    {
        var path = Path.Combine(folder.FullName, "Bundles", name.Split('/')[0] is "Scene" or "Animator" or "Clip" or "Video" ? "" : "Prefabs", name + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, xml);
        Resources.Files.Refresh();
        Templates.Reset();
    }

    public virtual void Dispose()
    {
        Loop.Reset();
        Loop.Log = Log.Console;
        Resources.Files = shipped;
        Resources.Reset();
        Templates.Reset();
        folder.Delete(true);
    }
}
