namespace Common;

/// <summary>
/// Reads text resources by paths such as "Bundles/Config/guide.csv". The extension doesn't count: content is found by
/// its name without it.
/// </summary>
public static class ResouceUtils
{
    /// <summary>The bytes of a resource as a stream; none when it is missing.</summary>
    public static Stream? GetFileStream(string fileName) =>
        Host.Current.Content.ReadBytes(WithoutExtension(fileName)) is { } bytes ? new MemoryStream(bytes, writable: false) : null;

    /// <summary>The text of a resource; none when it is missing.</summary>
    public static string? LoadText(string fileName) => Host.Current.Content.ReadText(WithoutExtension(fileName));

    /// <summary>The lines of a resource without the empty ones.</summary>
    /// <exception cref="ConfigException">The resource is missing.</exception>
    public static string[] LoadLines(string fileName) =>
        (LoadText(fileName) ?? throw new ConfigException(fileName, 0, "The file is missing."))
        .Split(["\r\n", "\n"], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The last line of a resource that holds a text; 0 for none.</summary>
    public static int FindLine(string fileName, string text)
    {
        var lines = LoadText(fileName)?.Split('\n') ?? [];
        return Array.FindLastIndex(lines, line => line.Contains(text, StringComparison.Ordinal)) + 1;
    }

    static string WithoutExtension(string fileName)
    {
        var dot = fileName.LastIndexOf('.');
        return dot < 0 ? fileName : fileName[..dot];
    }
}
