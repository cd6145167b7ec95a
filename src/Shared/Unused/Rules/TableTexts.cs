namespace Common;

/// <summary>The strings that configuration files store for a data table: the names of rows and columns, and the cells row by row.</summary>
static class TableTexts
{
    /// <summary>Sets a cell. Adds its row and column if they don't exist yet.</summary>
    public static void Write(List<string> rows, List<string> columns, List<StringList> content,
        string row, string column, string text, string defaultText)
    {
        if (!rows.Contains(row))
        {
            rows.Add(row);
            content.Add(new StringList { myList = [.. Enumerable.Repeat(defaultText, columns.Count)] });
        }
        if (!columns.Contains(column))
        {
            columns.Add(column);
            foreach (var cells in content) cells.Add(defaultText);
        }
        content[rows.IndexOf(row)].myList[columns.IndexOf(column)] = text;
    }
}
