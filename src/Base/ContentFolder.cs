namespace Base;

/// <summary>Finds the folder with the game's content, which is read in place and never copied to build folders.</summary>
public static class ContentFolder
{
    static readonly Lazy<string> folderPath = new(Find);

    /// <summary>The full path of the content folder.</summary>
    public static string Path => folderPath.Value;

    /// <summary>The parent of the content folder: the source checkout, or the folder where the game is installed.</summary>
    public static string Root => System.IO.Path.GetDirectoryName(Path)!;

    static string Find()
    {
        for (var folder = AppContext.BaseDirectory; folder != null; folder = System.IO.Path.GetDirectoryName(folder))
        {
            var content = System.IO.Path.Combine(folder, "content");
            if (Directory.Exists(System.IO.Path.Combine(content, "Bundles"))) return content;
        }
        throw new DirectoryNotFoundException($"The folder \"content\" is missing next to the program in {AppContext.BaseDirectory}. "
            + "Unpack the whole game again, and start it from its own folder.");
    }
}
