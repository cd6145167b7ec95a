using System.Globalization;
using System.Text;

namespace Common;

/// <summary>
/// Reads and writes the game's tables, which are CSV files. The first line has the types of the columns, the second line their names. Lines
/// that start with "#" are comments. Cells with commas are in double quotes, and quotes inside them are doubled.
/// </summary>
public static class CsvUtils
{
    /// <summary>Reads a table and calls a function for each row, in order.</summary>
    /// <exception cref="ConfigException">The file is missing, or has invalid rows or columns. All valid rows have been read.</exception>
    public static void Read(string filePath, Action<CsvRow> readRow)
    {
        using var stream = ResouceUtils.GetFileStream(filePath);
        Read(stream, filePath, readRow);
    }

    /// <summary>Reads a table from a stream, for tables that aren't part of the game's content.</summary>
    /// <param name="filePath">The name of the table in error messages.</param>
    public static void Read(Stream? stream, string filePath, Action<CsvRow> readRow) =>
        ConfigException.Collect(Parse(stream, filePath, readRow));

    /// <summary>Returns the rows of a table, in order.</summary>
    /// <exception cref="ConfigException">The file is missing or invalid.</exception>
    public static List<CsvRow> OpenCSVList(string filePath)
    {
        List<CsvRow> rows = [];
        Read(filePath, rows.Add);
        return rows;
    }

    /// <summary>Returns the rows of a table by the value in one column. Rows without that value are left out.</summary>
    /// <exception cref="ConfigException">The file is missing or invalid; for example, a key occurs twice.</exception>
    public static Dictionary<T, CsvRow> OpenCSV<T>(string filePath, string key) where T : notnull
    {
        Dictionary<T, CsvRow> rows = [];
        Read(filePath, row =>
        {
            row.Table.AcceptsAllColumns = true;
            if (row.ContainsKey(key)) row.AddTo(rows, key, row.Get<T>(key), row);
        });
        return rows;
    }

    static IEnumerable<Action> Parse(Stream? stream, string filePath, Action<CsvRow> readRow)
    {
        if (stream == null)
        {
            yield return () => throw new ConfigException(filePath, 0, "The file is missing.");
            yield break;
        }
        using var reader = new StreamReader(stream, Encoding.UTF8);
        Type?[]? types = null;
        CsvTable? table = null;
        for (var number = 1; reader.ReadLine() is { } line; number++)
        {
            if (line.AsSpan().TrimStart('"').StartsWith('#')) continue;
            if (types == null)
            {
                types = [.. SplitHeader(line).Select(ToType)];
                continue;
            }
            if (table == null)
            {
                table = new CsvTable(filePath, number, SplitHeader(line), types);
                if (types.Length >= table.Columns.Count) continue;
                yield return () => throw table.Problem($"There are {table.Columns.Count} column names, but only {types.Length} types.");
                yield break;
            }
            var row = new CsvRow(table, number);
            yield return () =>
            {
                Fill(row, line);
                readRow(row);
            };
        }
        if (table == null) yield return () => throw new ConfigException(filePath, 0, "The file has no columns.");
        else yield return table.CheckColumns;
    }

    static string[] SplitHeader(string line) =>
        [.. line.Split(',').Select(cell => cell is ['"', _, ..] ? cell[1..^1] : cell)];

    static void Fill(CsvRow row, string line)
    {
        var columns = row.Table.Columns;
        var cells = GetRow(line, columns.Count);
        if (cells.Count < columns.Count)
            throw new ConfigException(row.Table.File, row.Line, $"The row needs {columns.Count} cells, but has {cells.Count}.");
        row.FormatWarning = FindFormatWarning(cells, columns.Count);
        for (var i = 0; i < columns.Count; i++)
        {
            if (cells[i] == "") continue;
            try { row[columns[i]] = DeserializeObject(cells[i], row.Table.Types[i]); }
            catch (FormatException) { throw row.Problem(columns[i], $"\"{cells[i]}\" is not a valid {row.Table.Types[i]!.Name}"); }
        }
    }

    static string? FindFormatWarning(IReadOnlyList<string> cells, int count)
    {
        for (var i = count; i < cells.Count; i++)
            if (cells[i] != "") return $"More than {count} cells: a text with a comma needs quotes around it.";
        foreach (var cell in cells)
            if (cell is ['"'] or ['"', .., not '"']) return $"{cell} begins with a quote but doesn't end with one.";
        return null;
    }

    /// <summary>
    /// Splits a line into cells, which keep their quotes. If the line has the right number of commas, it is split at each of them.
    /// Otherwise, commas inside quotes belong to the cell.
    /// </summary>
    public static IReadOnlyList<string> GetRow(string line, int count)
    {
        var pieces = line.Split(',');
        if (pieces.Length == count) return pieces;
        List<string> cells = [];
        var joined = false;
        for (var i = 0; i < pieces.Length; i++)
        {
            var quotes = pieces[i].Count('"');
            // The first cell with commas must start with its quote. In later cells, the quote may be anywhere.
            var isContinued = quotes % 2 != 0 && (joined || pieces[i].StartsWith('"'));
            if (!isContinued)
            {
                cells.Add(pieces[i]);
                continue;
            }
            var first = i;
            do
            {
                i++;
                if (i == pieces.Length) return cells;
                quotes += pieces[i].Count('"');
            } while (!pieces[i].EndsWith('"') || quotes % 2 != 0);
            cells.Add(string.Join(',', pieces[first..(i + 1)]));
            joined = true;
        }
        return cells;
    }

    /// <summary>Returns the type of a column. For an unknown type, logs an error and returns null.</summary>
    public static Type? ToType(string text)
    {
        if (text.Contains("float")) return typeof(float);
        if (text.Contains("int")) return typeof(int);
        if (text.Contains("string")) return typeof(string);
        if (text.Contains("bool")) return typeof(bool);
        LogUtils.Error($"Unsupported csv type: {text}");
        return null;
    }

    /// <summary>Converts the text of a cell to its value.</summary>
    /// <exception cref="FormatException">The text isn't a valid value of the type.</exception>
    public static object? DeserializeObject(string text, Type? type)
    {
        if (type == null) return null;
        if (text.Contains('"')) text = text.Replace("\"\"", "\"");
        if (type == typeof(string)) return Unquote(text);
        if (type == typeof(bool)) return bool.Parse(text);
        if (type == typeof(float)) return float.Parse(text, CultureInfo.InvariantCulture);
        return int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException();
    }

    static string Unquote(string text)
    {
        if (text is not ['"', ..]) return text;
        return text.Length > 1 ? text[1..^1] : "";
    }

    /// <summary>Converts a value to the text of a cell.</summary>
    public static string SerializeObject(object? value)
    {
        var text = value as string ?? JsonUtils.ToJson(value);
        return value is string || text[0] is '{' or '[' ? $"\"{text.Replace("\"", "\"\"")}\"" : text;
    }

    public static void SaveCSV(IReadOnlyList<string> types, IReadOnlyList<string> columns,
        IEnumerable<IReadOnlyDictionary<string, object?>> rows, string fullPath)
    {
        if (Path.GetDirectoryName(fullPath) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        var encoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: true);
        using var writer = new StreamWriter(fullPath, append: false, encoding) { NewLine = "\n" };
        writer.WriteLine(string.Join(',', types.Select(type => $"\"{type}\"")));
        writer.WriteLine(string.Join(',', columns.Select(column => $"\"{column}\"")));
        foreach (var row in rows)
        {
            var cells = columns.Select(column => row.TryGetValue(column, out var value) ? SerializeObject(value) : "");
            writer.WriteLine(string.Join(',', cells));
        }
    }
}
