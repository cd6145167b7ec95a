namespace Common;

/// <summary>A dictionary of strings as it is written in configuration files: a list of keys and a list of values.</summary>
public sealed class MyDict
{
    public List<string> Keys = [];
    public List<string> Values = [];

    public MyDict() { }

    public MyDict(IReadOnlyDictionary<string, string> entries)
    {
        foreach (var (key, value) in entries)
        {
            Keys.Add(key);
            Values.Add(value);
        }
    }

    /// <exception cref="ArgumentException">A key occurs twice, or has no value.</exception>
    public Dictionary<string, string> ToDict()
    {
        if (Values.Count < Keys.Count) throw new ArgumentException($"The key {Keys[Values.Count]} has no value.");
        var dict = new Dictionary<string, string>(Keys.Count);
        for (var i = 0; i < Keys.Count; i++) dict.Add(Keys[i], Values[i]);
        return dict;
    }
}
