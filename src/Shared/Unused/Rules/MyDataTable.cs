namespace Common;

/// <summary>
/// A table with named rows and columns. Configuration files store its values as strings; <see cref="Build"/> converts them for lookups.
/// </summary>
public class MyDataTable<T>
{
    public List<string> myRowHeader = [];
    public List<string> myColHeader = [];
    public List<StringList> myContent = [];
    public T? myDefaultValue;
    public Dictionary<string, Dictionary<string, T>> myMap = [];

    public MyDataTable() { }

    public MyDataTable(T defaultValue) => myDefaultValue = defaultValue;

    /// <summary>Converts the strings of the table to values.</summary>
    /// <exception cref="FormatException">A string can't be converted to the type of the values.</exception>
    public void Build()
    {
        for (var i = 0; i < myRowHeader.Count; i++)
        {
            var row = GetOrAddRow(myRowHeader[i]);
            for (var j = 0; j < myColHeader.Count; j++) row[myColHeader[j]] = StringUtils.Parse<T>(myContent[i].myList[j]);
        }
    }

    public T? GetValue(string row, string column) =>
        myMap.TryGetValue(row, out var cells) && cells.TryGetValue(column, out var value) ? value : myDefaultValue;

    /// <summary>Returns the cells of a row by column, or an empty dictionary for an unknown row.</summary>
    public Dictionary<string, T> GetRow(string row) => myMap.GetValueOrDefault(row) ?? [];

    public void SetValue(string row, string column, T value)
    {
        var cells = GetOrAddRow(row);
        if (cells.TryGetValue(column, out var old) && EqualityComparer<T>.Default.Equals(old, value)) return;
        cells[column] = value;
        TableTexts.Write(myRowHeader, myColHeader, myContent, row, column, $"{value}", $"{myDefaultValue}");
    }

    Dictionary<string, T> GetOrAddRow(string row) => myMap.TryGetValue(row, out var cells) ? cells : myMap[row] = [];
}
