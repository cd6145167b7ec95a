using Base;

namespace Engine;

/// <summary>A mistake in a content file, with its line.</summary>
public sealed class TemplateException(string file, int line, string problem) : Exception($"{Short(file)}({line}): {problem}")
{
    public string File => file;
    public int Line => line;
    public string Problem => problem;

    static string Short(string file) =>
        file.StartsWith(ContentFolder.Root, StringComparison.Ordinal) ? Path.GetRelativePath(ContentFolder.Root, file) : file;
}
