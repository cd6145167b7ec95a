using Engine;

namespace Client;

/// <summary>Debug controls of a match. They only appear in debug mode or when the game was started with --marks.</summary>
public sealed class DebugTools : Component
{
    public SceneObject myPrefab;

    protected override void WhenStarted()
    {
        if (SettingManager.Instance.IsDebug || EditorDebug.IsOn) myPrefab.Copy(Obj);
    }
}
