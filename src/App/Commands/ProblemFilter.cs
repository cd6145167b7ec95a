using System.Text.RegularExpressions;

namespace App;

/// <summary>
/// A filter for consequential errors. Everything that refers to a broken file reports it as missing, which can turn one error into fifty.
/// </summary>
static partial class ProblemFilter
{
    /// <summary>Removes reports that something is missing if the missing file itself is reported with an error.</summary>
    public static IEnumerable<string> RemoveConsequences(IReadOnlyCollection<string> problems)
    {
        var files = problems.Select(GetFile).Where(file => file != "").ToHashSet();
        return from problem in problems
               let problemFile = GetFile(problem)
               let missingName = GetMissingName(problem)
               where missingName == ""
                   || !files.Any(file => file != problemFile && (file.EndsWith($"/{missingName}") || file.EndsWith($"_{missingName}")))
               select problem;
    }

    /// <summary>The file that a problem was found in, without its extension, or "" if the problem doesn't begin with a file name.</summary>
    static string GetFile(string problem) => FilePattern().Match(problem).Groups["file"].Value;

    /// <summary>The name, path or number of what wasn't found, or "" for other kinds of problems.</summary>
    static string GetMissingName(string problem) => MissingPattern().Match(problem).Groups["name"].Value;

    [GeneratedRegex(@"^(\w+ )?(content/)?(?<file>Bundles/[\w/-]+)")] private static partial Regex FilePattern();

    [GeneratedRegex(@"[Tt]here is no (\w+ )?(?<name>[\w/-]+)|can't start from (?<name>[\w/-]+)|shows \[(?<name>[\w/-]+)")]
    private static partial Regex MissingPattern();
}
