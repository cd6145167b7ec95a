using Engine;

namespace Client;

/// <summary>Puts the developers' controls over a match for those who have asked for them, or for marks.</summary>
public sealed class DebugTools : Component
{
    public SceneObject myPrefab;

    protected override void WhenStarted()
    {
        if (SettingManager.Instance.IsDebug || EditorDebug.IsOn) myPrefab.Copy(Obj);
    }
}

/// <summary>Keeps the camera where the own character stands at the moment, until it is clicked again.</summary>
public sealed class LockCamera : Component
{
    public Button myButton;

    SceneObject? go;
    bool locked;

    protected override void WhenCreated() => myButton.Clicked += Switch;

    void Switch()
    {
        if (FollowCameraController.Instance is not { } camera) return;
        if (locked) camera.StopObserve();
        else
        {
            if (MeManager.MainCharacter is not { } me) return;
            go ??= new SceneObject("Pin");
            go.Position = me.Obj.Position;
            camera.Observe(go, null);
        }
        locked = !locked;
    }
}
