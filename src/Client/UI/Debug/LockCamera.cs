using Engine;

namespace Client;

/// <summary>Button that locks the camera at the current position of the local player's character, and unlocks it again.</summary>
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
