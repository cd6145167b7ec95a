namespace Common;

/// <summary>A list of strings in the form that configuration files use.</summary>
public sealed class StringList
{
    public List<string> myList = [];

    public void Add(string text) => myList.Add(text);
}
