using Engine;

namespace Client;

/// <summary>Marks objects that must not outlive their scene. At present, no marks are created, so nothing is tracked.</summary>
public sealed class CSLeaker
{
    /// <summary>The prefix of the marks' names. The name of the scene follows.</summary>
    public const string LEAK_HEAD = "__LEAK__";

    CSLeaker() { }

    public static CSLeaker? Create(object owner)
    {
        if (owner is string name) Loop.Log.Error("CSLeaker:Not Support String for GC-reason!!!!!" + name);
        return null;
    }
}
