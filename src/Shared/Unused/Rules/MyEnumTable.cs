namespace Common;

/// <summary>A table whose rows and columns are the members of two enums. Unknown names are ignored.</summary>
public class MyEnumTable<TRow, TCol, TValue>
    where TRow : struct, Enum
    where TCol : struct, Enum
{
    public List<string> myRowHeader = [];
    public List<string> myColHeader = [];
    public List<StringList> myContent = [];
    public TValue? myDefaultValue;
    public Dictionary<TRow, Dictionary<TCol, TValue?>> myMap = [];

    public MyEnumTable() => InitMap();

    public MyEnumTable(TValue defaultValue)
    {
        myDefaultValue = defaultValue;
        InitMap();
    }

    /// <summary>Sets every cell to the default value.</summary>
    public void InitMap() => myMap = Enum.GetValues<TRow>().ToDictionary(
        row => row, _ => Enum.GetValues<TCol>().ToDictionary(column => column, _ => myDefaultValue));

    /// <summary>Converts the strings of the table to values. Cells that can't be converted keep their value.</summary>
    public void Build()
    {
        for (var i = 0; i < myRowHeader.Count; i++)
        {
            if (!Enum.TryParse<TRow>(myRowHeader[i], out var row) || !myMap.TryGetValue(row, out var cells)) continue;
            for (var j = 0; j < myColHeader.Count; j++)
            {
                if (!Enum.TryParse<TCol>(myColHeader[j], out var column) || !cells.ContainsKey(column)) continue;
                try { cells[column] = StringUtils.Parse<TValue>(myContent[i].myList[j]); }
                catch (Exception e) when (e is FormatException or ArgumentException or OverflowException) { }
            }
        }
    }

    public TValue? GetValue(TRow row, TCol column) => myMap[row][column];

    /// <returns>Whether the value has changed.</returns>
    public bool SetValue(TRow row, TCol column, TValue value)
    {
        if (EqualityComparer<TValue>.Default.Equals(myMap[row][column], value)) return false;
        myMap[row][column] = value;
        TableTexts.Write(myRowHeader, myColHeader, myContent, $"{row}", $"{column}", $"{value}", $"{myDefaultValue}");
        return true;
    }
}
