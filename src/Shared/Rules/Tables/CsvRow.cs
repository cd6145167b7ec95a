using System.Diagnostics.CodeAnalysis;
using System.Text.Json;

namespace Common;

/// <summary>A row of a table, with the cells' values by column name. Empty cells are left out.</summary>
public sealed class CsvRow(CsvTable table, int line) : Dictionary<string, object?>
{
    public CsvTable Table => table;
    public int Line => line;

    /// <summary>
    /// Describes a misplaced comma or quote, or null if there is none. The row can still be read, but probably not as its author intended.
    /// </summary>
    internal string? FormatWarning { get; set; }

    /// <summary>Returns the value of a cell. Strings are converted to enum members if necessary.</summary>
    /// <exception cref="ConfigException">The cell is empty or has a value of another type.</exception>
    public T Get<T>(string column) => (T)(ReadCell(column, typeof(T)) ?? throw Missing(column));

    /// <summary>Returns the value of a cell, or <paramref name="defaultValue"/> if the cell is empty.</summary>
    [return: NotNullIfNotNull(nameof(defaultValue))]
    public T? Get<T>(string column, T? defaultValue) => ReadCell(column, typeof(T)) is { } value ? (T)value : defaultValue;

    /// <summary>Parses the JSON text in a cell. Returns null if the cell is empty.</summary>
    public T? FromJson<T>(string column, Func<JsonElement, T> read) where T : class
    {
        if (Get<string?>(column, null) is not { } text) return null;
        try
        {
            using var json = JsonDocument.Parse(text);
            return read(json.RootElement);
        }
        catch (Exception e)
            when (e is JsonException or FormatException or InvalidOperationException or ArgumentException or KeyNotFoundException)
        {
            throw Problem(column, e.Message.Split(" LineNumber:")[0].TrimEnd('.'));
        }
    }

    /// <summary>Returns all columns that have a value in this row and weren't requested by name.</summary>
    public IEnumerable<string> RemainingColumns()
    {
        table.AcceptsAllColumns = true;
        foreach (var column in table.Columns)
            if (!table.IsKnown(column) && ContainsKey(column)) yield return column;
    }

    /// <summary>Adds a value from this row to a dictionary.</summary>
    /// <param name="column">The column that the key comes from, for the error message.</param>
    /// <exception cref="ConfigException">An earlier row has the same key.</exception>
    public void AddTo<TKey, TValue>(IDictionary<TKey, TValue> entries, string column, TKey key, TValue value) where TKey : notnull
    {
        if (!entries.TryAdd(key, value)) throw Problem(column, $"{key} occurs twice");
    }

    /// <exception cref="ConfigException">The row has a misplaced comma or quote, which is ignored otherwise.</exception>
    public void ThrowOnFormatWarning()
    {
        if (FormatWarning != null) throw new ConfigException(table.File, line, FormatWarning);
    }

    /// <summary>Creates an exception about a cell of this row.</summary>
    public ConfigException Problem(string column, string what) => new(table.File, line, $"column \"{column}\": {what}.");

    ConfigException Missing(string column) => table.Columns.Contains(column)
        ? Problem(column, "a value is missing")
        : table.MissingColumn(column);

    /// <remarks>Not generic, so that the runtime doesn't have to compile it for each type at startup.</remarks>
    object? ReadCell(string column, Type type)
    {
        table.MarkKnown(column);
        if (!TryGetValue(column, out var cell) || cell == null) return null;
        if (type.IsInstanceOfType(cell)) return cell;
        if (cell is int number && type == typeof(float)) return (float)number;
        if (cell is string text && type.IsEnum && table.ParseEnum(type, text) is { } member) return member;
        throw Problem(column, $"\"{cell}\" is not a valid {type.Name}");
    }
}
