using System.Collections.Concurrent;

namespace Base;

/// <summary>
/// The game's content files. A resource is named by its path below the content folder, with forward slashes and without extension
/// ("Bundles/Image/stickers/star"). Thread-safe.
/// </summary>
public sealed class ContentFiles(string root)
{
    readonly ConcurrentDictionary<string, Dictionary<string, string>> folders = new();

    /// <summary>The content that ships with the game.</summary>
    public static ContentFiles Shipped { get; } = new(ContentFolder.Path);

    /// <summary>The full path of the content folder.</summary>
    public string Root { get; } = Path.GetFullPath(root);

    /// <summary>
    /// Returns the full path of a resource's file, or null if there is none or if the path could leave the content folder.
    /// </summary>
    public string? Find(string path)
    {
        if (!IsSafePath(path)) return null;
        var slash = path.LastIndexOf('/');
        var folder = folders.GetOrAdd(slash < 0 ? "" : path[..slash], Index);
        return folder.GetValueOrDefault(path[(slash + 1)..]);
    }

    public byte[]? ReadBytes(string path) => Find(path) is { } file ? File.ReadAllBytes(file) : null;

    public string? ReadText(string path) => Find(path) is { } file ? File.ReadAllText(file) : null;

    /// <summary>Returns the sorted names, without extension, of the files directly in a folder.</summary>
    public IEnumerable<string> List(string folder) =>
        IsSafePath(folder) ? folders.GetOrAdd(folder, Index).Keys.Order(StringComparer.Ordinal) : [];

    /// <summary>Drops the cached folder listings; call it after files were added or removed.</summary>
    public void Refresh() => folders.Clear();

    static bool IsSafePath(string path) =>
        path.AsSpan().IndexOfAny('\\', ':', '\0') < 0 && !path.Split('/').Any(part => part is "" or "." or "..");

    Dictionary<string, string> Index(string folder)
    {
        var files = new Dictionary<string, string>();
        var full = Path.Combine(Root, folder);
        if (!Directory.Exists(full)) return files;
        // Operating systems leave hidden files in folders that were browsed. The default EnumerationOptions skip them.
        foreach (var file in Directory.EnumerateFiles(full, "*", new EnumerationOptions()).Order(StringComparer.Ordinal))
            files.TryAdd(Path.GetFileNameWithoutExtension(file), file);
        return files;
    }
}
