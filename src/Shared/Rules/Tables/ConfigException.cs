namespace Common;

/// <summary>Configuration files hold something wrong; all that could be read has been read.</summary>
public sealed class ConfigException(params IReadOnlyList<ConfigProblem> problems)
    : Exception(string.Join(Environment.NewLine, problems))
{
    public ConfigException(string file, int line, string message) : this(new ConfigProblem(file, line, message)) { }

    public IReadOnlyList<ConfigProblem> Problems { get; } = problems;

    /// <summary>
    /// Takes all the steps, also after one that finds something wrong, so that a bad row or file never empties others.
    /// </summary>
    /// <exception cref="ConfigException">Some steps found something wrong: all of it together.</exception>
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

    /// <summary>Reads one thing after the other, also after one that holds something wrong.</summary>
    /// <exception cref="ConfigException">Some hold something wrong: all of it together.</exception>
    public static void Collect<T>(IEnumerable<T> things, Action<T> read) => Collect(things.Select<T, Action>(thing => () => read(thing)));
}
