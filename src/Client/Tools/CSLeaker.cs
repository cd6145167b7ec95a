using Engine;

namespace Client;

/// <summary>Stub of a detector for objects that outlive their scene. Tracks nothing.</summary>
public sealed class CSLeaker
{
    /// <summary>The prefix of tracked objects' names, followed by the name of the scene.</summary>
    public const string LEAK_HEAD = "__LEAK__";

    CSLeaker() { }

    /// <summary>Returns the marker that a component keeps as long as it lives, which is always null.</summary>
    public static CSLeaker? Create(object owner)
    {
        if (owner is string name) Loop.Log.Error("CSLeaker:Not Support String for GC-reason!!!!!" + name);
        return null;
    }

    public static CSLeaker? _Create(string name) => null;
}
