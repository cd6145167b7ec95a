namespace Common;

/// <summary>The header of a table. It keeps track of the columns that the reading code has requested.</summary>
public sealed class CsvTable(string file, int line, string[] columns, Type?[] types)
{
    readonly HashSet<string> requestedColumns = [];
    readonly Dictionary<Type, Dictionary<string, object>> members = [];
    bool isColumnMissing;

    public string File => file;
    public IReadOnlyList<string> Columns => columns;
    public IReadOnlyList<Type?> Types => types;

    /// <summary>Whether all columns are allowed, even if the reading code doesn't request them by name.</summary>
    public bool AcceptsAllColumns { get; set; }

    /// <summary>Marks a column as requested by name.</summary>
    public void MarkKnown(string column)
    {
        if (!AcceptsAllColumns) requestedColumns.Add(column);
    }

    public bool IsKnown(string column) => requestedColumns.Contains(column);

    /// <summary>Returns the enum member with a name or number, or null if there is none.</summary>
    public object? ParseEnum(Type type, string text)
    {
        if (!members.TryGetValue(type, out var byName)) members[type] = byName = [];
        if (byName.TryGetValue(text, out var member)) return member;
        if (!Enum.TryParse(type, text, out member) || !Enum.IsDefined(type, member)) return null;
        byName[text] = member;
        return member;
    }

    /// <summary>Returns the enum member that a column is named after.</summary>
    /// <exception cref="ConfigException">There is no such member.</exception>
    public T ParseColumnName<T>(string column) where T : struct, Enum =>
        (T)(ParseEnum(typeof(T), column) ?? throw Problem($"\"{column}\" is not a valid {typeof(T).Name}."));

    /// <summary>Creates an exception about the line with the column names.</summary>
    public ConfigException Problem(string message) => new(file, line, message);

    /// <summary>
    /// Creates an exception about a missing column. It also turns off <see cref="CheckColumns"/>, because the reading code stops at this
    /// point, before it has requested all its columns.
    /// </summary>
    public ConfigException MissingColumn(string column)
    {
        isColumnMissing = true;
        return Problem($"The column \"{column}\" is missing.");
    }

    /// <exception cref="ConfigException">Some columns were never requested, so their names are probably misspelt.</exception>
    public void CheckColumns()
    {
        if (AcceptsAllColumns || isColumnMissing || requestedColumns.Count == 0) return;
        List<ConfigProblem> problems = [];
        foreach (var column in columns)
            if (!IsKnown(column)) problems.Add(new ConfigProblem(file, line, $"Nothing reads the column \"{column}\"."));
        if (problems.Count > 0) throw new ConfigException(problems);
    }
}
