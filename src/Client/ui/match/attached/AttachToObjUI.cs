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

    /// <summary>Follows the middle of what a renderer shows rather than the object.</summary>
    public bool myAttachAABB;
    public Renderer? myAttachRenderer { get; set; }

    protected override void WhenStarted() => UpdateUI();
    protected override void LateFrame() => UpdateUI();

    public void UpdateUI()
    {
        if (this.IsInPlay()) UpdatePosition();
    }

    public virtual void UpdatePosition()
    {
        if (!myAttachObject.IsAlive() || Camera.Main == null) return;
        var anchor = myAttachAABB && myAttachRenderer.IsAlive() ? myAttachRenderer.WorldBounds.Centre : myAttachObject.Position;
        Obj.Position = PlaceOver(myAttachObject, anchor);
        Obj.LocalPosition = Obj.LocalPosition with { Z = 0 };
    }

    /// <summary>Where the element would be if it hung over this object.</summary>
    public Vector3 PlaceOver(SceneObject obj) => PlaceOver(obj, obj.Position);

    Vector3 PlaceOver(SceneObject obj, Vector3 anchor)
    {
        var yaw = FollowCameraController.Instance?.mySetting.yaw ?? 0;
        return UIUtils.WorldToUIPos(anchor + Space.Rotate(Space.Rotation(0, yaw, 0), myOffset) * obj.LocalScale);
    }
}
