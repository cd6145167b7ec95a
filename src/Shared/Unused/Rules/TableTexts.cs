namespace Common;

/// <summary>The text form in which data tables are stored: the names of rows and columns, and the cells row by row.</summary>
static class TableTexts
{
    /// <summary>Sets a cell. A new row or column is added first.</summary>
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
