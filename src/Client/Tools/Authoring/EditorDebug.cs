using Engine;

namespace Client;

/// <summary>Whether those who make the game look at it, and what only they get to read.</summary>
public static class EditorDebug
{
    /// <summary>The start option that shows what players don't see.</summary>
    public static bool IsOn { get; set; }

    public static void Log(object message) => Write(Loop.Log.Info, message);
    public static void LogWarning(object message) => Write(Loop.Log.Warning, message);
    public static void LogError(object message) => Write(Loop.Log.Error, message);

    static void Write(Action<string> log, object message)
    {
        if (IsOn) log($"{Time.Seconds} {message}");
    }
}

/// <summary>Puts something into a scene that only those see who make the game.</summary>
public sealed class EditorOnly : Component
{
    public SceneObject myPrefab;

    protected override void WhenStarted()
    {
        if (EditorDebug.IsOn) myPrefab.Copy(Obj);
    }
}
