namespace Common;

/// <summary>
/// A table with named rows and columns, as configuration files store it. The texts are saved; values are looked up in the map that is
/// built from them.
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

    /// <summary>Builds the map from the texts.</summary>
    /// <exception cref="FormatException">A text can't be converted to the type of the values.</exception>
    public void Build()
    {
        for (var i = 0; i < myRowHeader.Count; i++)
        {
            var row = Row(myRowHeader[i]);
            for (var j = 0; j < myColHeader.Count; j++) row[myColHeader[j]] = StringUtils.Parse<T>(myContent[i].myList[j]);
        }
    }

    public T? GetValue(string row, string column) =>
        myMap.TryGetValue(row, out var cells) && cells.TryGetValue(column, out var value) ? value : myDefaultValue;

    /// <summary>Returns the cells of a row by column, or an empty dictionary for an unknown row.</summary>
    public Dictionary<string, T> GetRow(string row) => myMap.GetValueOrDefault(row) ?? [];

    public void SetValue(string row, string column, T value)
    {
        var cells = Row(row);
        if (cells.TryGetValue(column, out var old) && EqualityComparer<T>.Default.Equals(old, value)) return;
        cells[column] = value;
        TableTexts.Write(myRowHeader, myColHeader, myContent, row, column, $"{value}", $"{myDefaultValue}");
    }

    Dictionary<string, T> Row(string row) => myMap.TryGetValue(row, out var cells) ? cells : myMap[row] = [];
}
