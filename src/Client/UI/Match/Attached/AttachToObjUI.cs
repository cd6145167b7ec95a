using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Keeps an element over an object of the world. After the camera, so that nothing lags behind.</summary>
[LateOrder(60)]
public class AttachToObjUI : Component
{
    public SceneObject? myAttachObject { get; set; }

    /// <summary>Seen from the object as the camera looks at it; it grows with the object.</summary>
    public Vector3 myOffset;

    /// <summary>How much lower it hangs while the object has sunk.</summary>
    public float mySinkDepth { get; set; }

    /// <summary>Follows the middle of what a renderer shows rather than the object.</summary>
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
