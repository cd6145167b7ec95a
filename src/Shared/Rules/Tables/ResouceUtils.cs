namespace Common;

/// <summary>
/// Reads resources by paths such as "Bundles/Config/guide.csv". The extension is ignored, because content files are found by their name
/// without it.
/// </summary>
public static class ResouceUtils
{
    /// <summary>Returns the content of a resource as a stream, or null if it is missing.</summary>
    public static Stream? GetFileStream(string fileName) =>
        Host.Current.Content.ReadBytes(WithoutExtension(fileName)) is { } bytes ? new MemoryStream(bytes, writable: false) : null;

    /// <summary>Returns the text of a resource, or null if it is missing.</summary>
    public static string? LoadText(string fileName) => Host.Current.Content.ReadText(WithoutExtension(fileName));

    /// <summary>Returns the lines of a resource, without empty ones.</summary>
    /// <exception cref="ConfigException">The resource is missing.</exception>
    public static string[] LoadLines(string fileName) =>
        (LoadText(fileName) ?? throw new ConfigException(fileName, 0, "The file is missing."))
        .Split(["\r\n", "\n"], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Returns the number of the last line that contains a string, or 0 if there is none.</summary>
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
