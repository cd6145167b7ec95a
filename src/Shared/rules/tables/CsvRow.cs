using System.Diagnostics.CodeAnalysis;
using System.Text.Json;

namespace Common;

/// <summary>A row of a table: the values of its cells by column. Empty cells are absent.</summary>
public sealed class CsvRow(CsvTable table, int line) : Dictionary<string, object?>
{
    public CsvTable Table => table;
    public int Line => line;

    /// <summary>The value of a cell; a text is converted to the member of an enumeration.</summary>
    /// <exception cref="ConfigException">The cell is empty or holds something else.</exception>
    public T Get<T>(string column) => TryGet<T>(column, out var value) ? value
        : throw (table.Columns.Contains(column) ? Problem(column, "a value is missing") : table.Problem($"The column \"{column}\" is missing."));

    /// <summary>The value of a cell that may be empty.</summary>
    [return: NotNullIfNotNull(nameof(absent))]
    public T? Get<T>(string column, T? absent) => TryGet<T>(column, out var value) ? value : absent;

    /// <summary>What the JSON text in a cell describes; none for an empty cell.</summary>
    public T? GetJson<T>(string column) where T : class =>
        Get<string?>(column, null) is { } text ? FromJson(column, () => JsonUtils.FromJson<T>(text)) : null;

    /// <summary>Names the cell when reading its JSON text fails.</summary>
    public T FromJson<T>(string column, Func<T> read)
    {
        try { return read(); }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException or ArgumentException or KeyNotFoundException)
        {
            throw Problem(column, e.Message.Split(" LineNumber:")[0].TrimEnd('.'));
        }
    }

    /// <summary>The cells of the columns that were not asked for by name.</summary>
    public IEnumerable<KeyValuePair<string, object?>> Others()
    {
        table.TakesAll = true;
        return this.Where(cell => !table.Knows(cell.Key));
    }

    /// <summary>An error about a cell of this row.</summary>
    public ConfigException Problem(string column, string what) => new(table.File, line, $"column \"{column}\": {what}.");

    bool TryGet<T>(string column, [MaybeNullWhen(false)] out T value)
    {
        table.Know(column);
        value = default;
        if (!TryGetValue(column, out var cell) || cell == null) return false;
        value = cell switch
        {
            T fits => fits,
            int number when typeof(T) == typeof(float) => (T)(object)(float)number,
            string text when typeof(T).IsEnum => Enum.TryParse(typeof(T), text, out var member) && Enum.IsDefined(typeof(T), member)
                ? (T)member : throw Problem(column, $"\"{text}\" is no {typeof(T).Name}"),
            _ => throw Problem(column, $"\"{cell}\" is no {typeof(T).Name}"),
        };
        return true;
    }
}
