namespace Common;

/// <summary>A list of string dictionaries as it is written in configuration files.</summary>
public sealed class MyListDict
{
    public List<MyDict> List = [];

    public MyListDict() { }

    public MyListDict(IEnumerable<IReadOnlyDictionary<string, string>> entries) => List.AddRange(entries.Select(e => new MyDict(e)));

    public List<Dictionary<string, string>> ToList() => [.. List.Select(dict => dict.ToDict())];
}
