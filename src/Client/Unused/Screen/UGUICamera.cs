using Engine;

namespace Client;

/// <summary>Marks the camera of an interface that is drawn by a camera of its own.</summary>
public sealed class UGUICamera : Component
{
    public static Camera? mainCamera { get; private set; }

    protected override void WhenCreated() => mainCamera = Obj.Get<Camera>();
    protected override void WhenDestroyed() => mainCamera = null;
}
