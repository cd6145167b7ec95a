using System.Text.RegularExpressions;

namespace App;

/// <summary>What can't be read is missed by all that name it. Whoever mends it wants to hear of it once, not fifty times.</summary>
static partial class ProblemFilter
{
    /// <summary>Leaves out what only tells that something is missing which has mistakes of its own.</summary>
    public static IEnumerable<string> RemoveConsequences(IReadOnlyCollection<string> problems)
    {
        var files = problems.Select(GetFile).Where(file => file != "").ToHashSet();
        return from problem in problems
               let own = GetFile(problem)
               let missed = GetMissingName(problem)
               where missed == "" || !files.Any(file => file != own && (file.EndsWith($"/{missed}") || file.EndsWith($"_{missed}")))
               select problem;
    }

    /// <summary>The file that has the problem, without extension; "" when none is named first.</summary>
    static string GetFile(string problem) => Place().Match(problem).Groups["file"].Value;

    /// <summary>The name, path or number of what somebody looked for in vain; "" for other problems.</summary>
    static string GetMissingName(string problem) => MissingPattern().Match(problem).Groups["name"].Value;

    [GeneratedRegex(@"^(\w+ )?(content/)?(?<file>Bundles/[\w/-]+)")] private static partial Regex Place();

    [GeneratedRegex(@"[Tt]here is no (\w+ )?(?<name>[\w/-]+)|(?<name>[\w/-]+) can't be started from|shows \[(?<name>[\w/-]+)")]
    private static partial Regex MissingPattern();
}
