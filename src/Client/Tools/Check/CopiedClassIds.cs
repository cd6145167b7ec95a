using System.Text.RegularExpressions;
using Engine;

namespace Client;

/// <summary>
/// Finds templates that still have the class id of the template from which they were copied. The number in the name of a file must be the
/// same, because the game finds the template by it.
/// </summary>
public static partial class CopiedClassIds
{
    public static IEnumerable<string> FindProblems()
    {
        var root = Resources.Files.Root;
        return from file in Directory.EnumerateFiles(Path.Combine(root, "Bundles", "Prefabs"), "*.xml", SearchOption.AllDirectories)
               let number = Number().Match(Path.GetFileName(file)).Value
               where number != ""
               from line in File.ReadLines(file).Index()
               from Match id in ClassId().Matches(line.Item)
               where id.Groups[1].Value != number
               let path = Path.GetRelativePath(root, file).Replace('\\', '/')
               select $"content/{path}({line.Index + 1}): classId is {id.Groups[1].Value}, but the file name has a different number.";
    }

    [GeneratedRegex(@"\d+")] private static partial Regex Number();

    [GeneratedRegex(@"\bclassId=""(\d+)""")] private static partial Regex ClassId();
}
