using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Manager that makes 3D objects react to touches like buttons. The touched object receives the messages "TouchDown", "TouchMoved" and
/// "TouchUp", and also "FireButtonClick" if the touch ends on it.
/// </summary>
public sealed class ModelButtonManager : Component
{
    const float MaxRayDistance = 100;

    /// <summary>The layers that can be touched.</summary>
    public LayerMask myLayerMask;

    /// <summary>The collider that each finger has pressed.</summary>
    readonly Dictionary<int, Collider> myTouchedDict = [];

    public static ModelButtonManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void EachFrame()
    {
        foreach (var touch in Input.Touches)
        {
            if (Camera.Main is not { } camera) return;
            switch (touch.Phase)
            {
                case TouchPhase.Began: Begin(touch, camera); break;
                case TouchPhase.Moved: Move(touch); break;
                case TouchPhase.Ended: End(touch, camera); break;
            }
        }
    }

    void Begin(Touch touch, Camera camera)
    {
        // Ignore touches on UI elements, even if there is an object behind them.
        if (Pointers.IsOverElement(touch.Finger) || Hit(camera, touch.Position) is not { } hit) return;
        myTouchedDict[touch.Finger] = hit;
        hit.Obj.Send("TouchDown");
    }

    void Move(Touch touch)
    {
        if (myTouchedDict.TryGetValue(touch.Finger, out var held)) held.Obj.Send("TouchMoved");
    }

    void End(Touch touch, Camera camera)
    {
        if (!myTouchedDict.Remove(touch.Finger, out var released)) return;
        released.Obj.Send("TouchUp");
        if (Hit(camera, touch.Position) == released) released.Obj.Send("FireButtonClick");
    }

    Collider? Hit(Camera camera, Vector2 screen) => Rays.Cast(camera.RayThrough(screen), MaxRayDistance, myLayerMask)?.Collider;
}
