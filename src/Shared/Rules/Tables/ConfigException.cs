namespace Common;

/// <summary>Reports errors in configuration files. All valid parts of the files have been loaded anyway.</summary>
public sealed class ConfigException(params IReadOnlyList<ConfigProblem> problems)
    : Exception(Describe(problems))
{
    /// <summary>A missing column makes every row of a table invalid, so a longer message would bury everything else in the log.</summary>
    const int MaxDescribedProblems = 20;

    public ConfigException(string file, int line, string message) : this(new ConfigProblem(file, line, message)) { }

    public IReadOnlyList<ConfigProblem> Problems { get; } = problems;

    static string Describe(IReadOnlyList<ConfigProblem> problems)
    {
        var text = string.Join(Environment.NewLine, problems.Take(MaxDescribedProblems));
        var rest = problems.Count - MaxDescribedProblems;
        return rest <= 0 ? text : $"{text}{Environment.NewLine}... and {rest} more. ./play check lists all of them.";
    }

    /// <summary>Runs all steps, even if some of them fail, so that an invalid row or file doesn't stop the others from loading.</summary>
    /// <exception cref="ConfigException">At least one step has failed. Contains the problems of all steps.</exception>
    public static void Collect(params IEnumerable<Action> steps)
    {
        List<ConfigProblem> problems = [];
        foreach (var step in steps)
        {
            try { step(); }
            catch (ConfigException e) { problems.AddRange(e.Problems); }
        }
        if (problems.Count > 0) throw new ConfigException([.. problems.Distinct()]);
    }

    /// <summary>Reads all items, even if some of them are invalid.</summary>
    /// <exception cref="ConfigException">At least one item is invalid. Contains the problems of all items.</exception>
    public static void Collect<T>(IEnumerable<T> items, Action<T> read) => Collect(items.Select<T, Action>(thing => () => read(thing)));
}
