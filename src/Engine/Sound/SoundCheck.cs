namespace Engine;

/// <summary>
/// Opens all sound files to find corrupt ones. The game opens a file only when it plays it, and skips it if it is corrupt.
/// </summary>
public static class SoundCheck
{
    /// <summary>Logs all corrupt files.</summary>
    public static void Run()
    {
        var files = Resources.Files;
        var folder = Path.Combine(files.Root, "Bundles", "Sound");
        if (!Directory.Exists(folder)) return;
        Parallel.ForEach(Directory.EnumerateFiles(folder, "*.ogg", SearchOption.AllDirectories), file =>
        {
            var name = Path.GetRelativePath(files.Root, file).Replace('\\', '/');
            try { new Recording(name, () => File.ReadAllBytes(file)).Verify(); }
            catch (InvalidDataException error) { Loop.Log.Error($"content/{name}: {error.Message}"); }
        });
    }
}
