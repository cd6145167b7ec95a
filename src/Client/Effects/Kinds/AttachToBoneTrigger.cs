using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Attaches the effect to a bone or another named point of an object.</summary>
public sealed class AttachToBoneTrigger : PositionTrigger
{
    SceneObject? parent;
    Vector3 position, myStartPos, scale = Vector3.One;
    Quaternion rotation = Quaternion.Identity;
    Vector3? hitPos;
    Quaternion? hitRotation;
    float myTime, skillScale = 1;
    bool myParentEnable = true;

    /// <summary>How long the effect follows the point, in seconds; negative for always, 0 for never.</summary>
    public float myMoveTime = -1;

    /// <summary>Name of the point; see <see cref="TriggerHelper"/>.</summary>
    public string myBoneName = "";

    /// <summary>Whether the effect scales with the object that it follows.</summary>
    public bool myScaleByParent = true;

    /// <summary>Follows the effect's source rather than its target.</summary>
    public bool myAttachToSource = true;

    /// <summary>Uses the position or direction of the hit, if the effect was given it.</summary>
    public bool myUseHitPos = true, myUseHitRotation;

    public bool myUseGroundHeight;

    /// <summary>Whether the effect scales with the skill. Takes precedence over <see cref="myScaleByParent"/>.</summary>
    public bool myUseSkillScale;

    /// <summary>Whether the offset scales with the effect.</summary>
    public bool myScaleOffset = true;
    public Vector3 myOffset;

    /// <summary>Maximum angles of a random rotation, in degrees, which replaces <see cref="myRotation"/>.</summary>
    public Vector3 myRandomRotation;
    public Vector3 myRotation;

    /// <summary>Factors for the point's own angles.</summary>
    public Vector3 myRotationMask = Vector3.One;
    public float myScale = 1;

    /// <summary>Hides the effect while the object that it follows is invisible.</summary>
    public bool myHideWhileSourceInvisible;

    /// <summary>Additional factor for each axis, set by other components.</summary>
    public Vector3 myAddistionScale { get; set; } = Vector3.One;

    protected override void WhenStarted()
    {
        parent = mySource.IsAlive() ? TriggerHelper.GetParentObj(this, myAttachToSource, myBoneName).OrNull() : null;
        if (parent == null)
        {
            EndAndDestroy();
            return;
        }
        if (myUseHitPos) hitPos = myParam?.GetValueOrDefault(EffectParams.HitPos) as Vector3?;
        if (myUseHitRotation) hitRotation = myParam?.GetValueOrDefault(EffectParams.HitRotation) as Quaternion?;
        if (myUseSkillScale) skillScale = Skill?.Scale ?? 1;
        if (myRandomRotation != Vector3.Zero) myRotation = RandomUpTo(myRandomRotation);
        TriggerHelper.GetTransform(this, parent, myBoneName, ref position, ref rotation, ref scale);
        myStartPos = position;
        Place();
        SyncActive();
        if (myHideWhileSourceInvisible && parent.FindInParents<MyGameObject>() is { } followed) FollowVisibility(followed);
        FirePositionSet();
    }

    static Vector3 RandomUpTo(Vector3 limit) =>
        new(RandomUtils.Range(0, limit.X), RandomUtils.Range(0, limit.Y), RandomUtils.Range(0, limit.Z));

    protected override void LateFrame()
    {
        if (!parent.IsAlive()) return;
        SyncActive();
        myTime += DeltaTime;
        var follows = myMoveTime < 0 || myTime < myMoveTime;
        if (!follows) return;
        TriggerHelper.GetTransform(this, parent, myBoneName, ref position, ref rotation, ref scale);
        Place();
    }

    /// <summary>Hides the effect while its parent is inactive.</summary>
    void SyncActive()
    {
        if (myParentEnable == parent!.ActiveInTree) return;
        myParentEnable = parent.ActiveInTree;
        foreach (var child in Obj.Children) child.Active = myParentEnable;
    }

    void Place()
    {
        var pos = hitPos is { } hit ? position - myStartPos + hit : position;
        var rot = hitRotation ?? rotation;
        if (myRotationMask != Vector3.One) rot = Space.Rotation(Space.ToEulerAngles(rot) * myRotationMask);
        var factor = InheritedScale;
        pos += Space.Rotate(rot, myScaleOffset ? myOffset * factor : myOffset);
        Obj.Position = myUseGroundHeight ? Utils.ToGround(pos) : pos;
        Obj.Rotation = rot * Space.Rotation(myRotation);
        Obj.LocalScale = myAddistionScale * myScale * factor;
    }

    /// <summary>The scale that the effect gets from its skill or its parent.</summary>
    float InheritedScale
    {
        get
        {
            if (myUseSkillScale) return skillScale;
            return myScaleByParent ? scale.X : 1;
        }
    }
}
