namespace Engine;

/// <summary>Opens every sound of the content once. The game does so when it plays one, and a broken one stays silent.</summary>
public static class SoundCheck
{
    /// <summary>What is wrong goes into the log.</summary>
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
