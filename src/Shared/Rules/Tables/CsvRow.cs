using System.Diagnostics.CodeAnalysis;
using System.Text.Json;

namespace Common;

/// <summary>A row of a table: the values of its cells by column. Empty cells are absent.</summary>
public sealed class CsvRow(CsvTable table, int line) : Dictionary<string, object?>
{
    public CsvTable Table => table;
    public int Line => line;

    /// <summary>A comma or a quote that has gone astray. The row can be read, but not as it was meant.</summary>
    internal string? FormatWarning { get; set; }

    /// <summary>The value of a cell; a text is converted to the member of an enumeration.</summary>
    /// <exception cref="ConfigException">The cell is empty or holds something else.</exception>
    public T Get<T>(string column) => (T)(Value(column, typeof(T)) ?? throw Missing(column));

    /// <summary>The value of a cell that may be empty.</summary>
    [return: NotNullIfNotNull(nameof(absent))]
    public T? Get<T>(string column, T? absent) => Value(column, typeof(T)) is { } value ? (T)value : absent;

    /// <summary>What the JSON text in a cell describes; none for an empty cell.</summary>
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

    /// <summary>The columns of this row's cells that were not asked for by name.</summary>
    public IEnumerable<string> RemainingColumns()
    {
        table.AcceptsAllColumns = true;
        foreach (var column in table.Columns)
            if (!table.IsKnown(column) && ContainsKey(column)) yield return column;
    }

    /// <summary>Adds what the row says under a key that stands in one of its columns.</summary>
    /// <exception cref="ConfigException">An earlier row has the same key.</exception>
    public void AddTo<TKey, TValue>(IDictionary<TKey, TValue> entries, string column, TKey key, TValue value) where TKey : notnull
    {
        if (!entries.TryAdd(key, value)) throw Problem(column, $"{key} occurs twice");
    }

    /// <exception cref="ConfigException">A comma or a quote has gone astray, which readers pass over.</exception>
    public void ThrowOnFormatWarning()
    {
        if (FormatWarning != null) throw new ConfigException(table.File, line, FormatWarning);
    }

    /// <summary>An error about a cell of this row.</summary>
    public ConfigException Problem(string column, string what) => new(table.File, line, $"column \"{column}\": {what}.");

    ConfigException Missing(string column) => table.Columns.Contains(column)
        ? Problem(column, "a value is missing")
        : table.MissingColumn(column);

    /// <remarks>Not generic, so that the program doesn't have to compile it for each type while it starts.</remarks>
    object? Value(string column, Type type)
    {
        table.MarkKnown(column);
        if (!TryGetValue(column, out var cell) || cell == null) return null;
        if (type.IsInstanceOfType(cell)) return cell;
        if (cell is int number && type == typeof(float)) return (float)number;
        if (cell is string text && type.IsEnum && table.ParseEnum(type, text) is { } member) return member;
        throw Problem(column, $"\"{cell}\" is no {type.Name}");
    }
}
