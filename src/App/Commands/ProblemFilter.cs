using System.Text.RegularExpressions;

namespace App;

/// <summary>
/// Filters out follow-up errors. Everything that refers to a broken file reports it as missing, which can turn one error into fifty.
/// </summary>
static partial class ProblemFilter
{
    /// <summary>Removes reports of a missing file if that file is itself reported with an error.</summary>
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

    /// <summary>
    /// Returns the file in which a problem was found, without its extension, or "" if the message doesn't begin with a file name.
    /// </summary>
    static string GetFile(string problem) => FilePattern().Match(problem).Groups["file"].Value;

    /// <summary>Returns the name, path or number of what wasn't found, or "" for other kinds of problems.</summary>
    static string GetMissingName(string problem) => MissingPattern().Match(problem).Groups["name"].Value;

    [GeneratedRegex(@"^(\w+ )?(content/)?(?<file>Bundles/[\w/-]+)")] private static partial Regex FilePattern();

    [GeneratedRegex(@"[Tt]here is no (\w+ )?(?<name>[\w/-]+)|can't start from (?<name>[\w/-]+)|shows \[(?<name>[\w/-]+)")]
    private static partial Regex MissingPattern();
}
