using Engine;

namespace Client;

/// <summary>Debug output that only the authors of the game see.</summary>
public static class EditorDebug
{
    /// <summary>Whether to show the map editor's markers and debug output.</summary>
    public static bool IsOn { get; set; }

    public static void Log(object message) => Write(Loop.Log.Info, message);
    public static void LogWarning(object message) => Write(Loop.Log.Warning, message);
    public static void LogError(object message) => Write(Loop.Log.Error, message);

    static void Write(Action<string> log, object message)
    {
        if (IsOn) log($"{Time.Seconds} {message}");
    }
}

/// <summary>Adds an object to the scene that only the authors of the game see.</summary>
public sealed class EditorOnly : Component
{
    public SceneObject myPrefab;

    protected override void WhenStarted()
    {
        if (EditorDebug.IsOn) myPrefab.Copy(Obj);
    }
}
