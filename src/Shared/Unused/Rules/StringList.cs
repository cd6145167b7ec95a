namespace Common;

/// <summary>A list of texts as configuration files write it.</summary>
public sealed class StringList
{
    public List<string> myList = [];

    public void Add(string text) => myList.Add(text);
}
