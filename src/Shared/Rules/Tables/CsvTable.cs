namespace Common;

/// <summary>The head of a table: what its columns are called, and which of them its reader knows.</summary>
public sealed class CsvTable(string file, int line, string[] columns, Type?[] types)
{
    readonly HashSet<string> known = [];
    readonly Dictionary<Type, Dictionary<string, object>> members = [];
    bool isColumnMissing;

    public string File => file;
    public IReadOnlyList<string> Columns => columns;
    public IReadOnlyList<Type?> Types => types;

    /// <summary>Whether the reader takes all columns, whatever their names, beside those that it has asked for so far.</summary>
    public bool AcceptsAllColumns { get; set; }

    /// <summary>Notes that the reader asks for a column by name.</summary>
    public void MarkKnown(string column)
    {
        if (!AcceptsAllColumns) known.Add(column);
    }

    public bool IsKnown(string column) => known.Contains(column);

    /// <summary>The member of an enumeration by its name or number; none when there is no such member.</summary>
    public object? ParseEnum(Type type, string text)
    {
        if (!members.TryGetValue(type, out var found)) members[type] = found = [];
        if (found.TryGetValue(text, out var member)) return member;
        if (!Enum.TryParse(type, text, out member) || !Enum.IsDefined(type, member)) return null;
        found[text] = member;
        return member;
    }

    /// <summary>The member of an enumeration that a column is named after.</summary>
    /// <exception cref="ConfigException">There is no such member.</exception>
    public T ParseColumnName<T>(string column) where T : struct, Enum =>
        (T)(ParseEnum(typeof(T), column) ?? throw Problem($"\"{column}\" is no {typeof(T).Name}."));

    /// <summary>An error about the line that names the columns.</summary>
    public ConfigException Problem(string message) => new(file, line, message);

    /// <summary>An error about a column that isn't there. What the reader would have asked for next is never known.</summary>
    public ConfigException MissingColumn(string column)
    {
        isColumnMissing = true;
        return Problem($"The column \"{column}\" is missing.");
    }

    /// <exception cref="ConfigException">There are columns that nobody has asked for: their names are probably misspelt.</exception>
    public void CheckColumns()
    {
        if (AcceptsAllColumns || isColumnMissing || known.Count == 0) return;
        List<ConfigProblem> problems = [];
        foreach (var column in columns)
            if (!IsKnown(column)) problems.Add(new ConfigProblem(file, line, $"Nothing reads the column \"{column}\"."));
        if (problems.Count > 0) throw new ConfigException(problems);
    }
}
