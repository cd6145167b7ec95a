using Engine;

namespace Client;

/// <summary>Marks what must not outlive its scene. At present nobody gets a mark, so nothing is followed.</summary>
public sealed class CSLeaker
{
    /// <summary>Begins the names of marks; the name of their scene comes next.</summary>
    public const string LEAK_HEAD = "__LEAK__";

    CSLeaker() { }

    public static CSLeaker? Create(object owner)
    {
        if (owner is string name) Loop.Log.Error("CSLeaker:Not Support String for GC-reason!!!!!" + name);
        return null;
    }
}
