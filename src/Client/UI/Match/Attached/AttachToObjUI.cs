using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Keeps an element over an object in the world. Runs after the camera has moved, so that the element doesn't lag behind.
/// </summary>
[LateOrder(60)]
public class AttachToObjUI : Component
{
    public SceneObject? myAttachObject { get; set; }

    /// <summary>Offset from the object, relative to the camera's yaw and scaled with the object.</summary>
    public Vector3 myOffset;

    /// <summary>How much lower the element hangs, for example over a swimmer.</summary>
    public float mySinkDepth { get; set; }

    /// <summary>Whether to follow the centre of the renderer's bounds instead of the object's position.</summary>
    public bool myAttachAABB;
    public Renderer? myAttachRenderer { get; set; }

    protected override void WhenStarted() => UpdateUI();
    protected override void LateFrame() => UpdateUI();

    public void UpdateUI()
    {
        if (this.IsEnabledInTree()) UpdatePosition();
    }

    public virtual void UpdatePosition()
    {
        if (!myAttachObject.IsAlive() || Camera.Main == null) return;
        var anchor = myAttachAABB && myAttachRenderer.IsAlive() ? myAttachRenderer.WorldBounds.Centre : myAttachObject.Position;
        var yaw = FollowCameraController.Instance?.mySetting.yaw ?? 0;
        var offset = Space.Rotate(Space.Rotation(0, yaw, 0), myOffset - Vector3.UnitY * mySinkDepth);
        Obj.Position = UIUtils.WorldToUIPos(anchor + offset * myAttachObject.LocalScale);
        Obj.LocalPosition = Obj.LocalPosition with { Z = 0 };
    }
}
