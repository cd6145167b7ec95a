using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Puts the effect on a bone or another point of somebody, and lets it follow him there.</summary>
public sealed class AttachToBoneTrigger : PositionTrigger
{
    SceneObject? parent;
    Vector3 position, myStartPos, scale = Vector3.One;
    Quaternion rotation = Quaternion.Identity;
    Vector3? hitPos;
    Quaternion? hitRotation;
    float myTime, skillScale = 1;
    bool myParentEnable = true;

    /// <summary>Seconds for which it follows; below 0 always, 0 never.</summary>
    public float myMoveTime = -1;

    /// <summary>The point, as <see cref="TriggerHelper"/> names it.</summary>
    public string myBoneName = "";

    /// <summary>Whether it is as large as what it follows.</summary>
    public bool myScaleByParent = true;

    /// <summary>Follows him whom the effect is for, rather than the one at whom it is aimed.</summary>
    public bool myAttachToSource = true;

    /// <summary>Where and from where somebody was hit counts, if the effect was told.</summary>
    public bool myUseHitPos = true, myUseHitRotation;

    public bool myUseGroundHeight;

    /// <summary>Whether it is as large as the skill; this counts before <see cref="myScaleByParent"/>.</summary>
    public bool myUseSkillScale;

    /// <summary>Whether the offset grows with the effect.</summary>
    public bool myScaleOffset = true;
    public Vector3 myOffset;

    /// <summary>Degrees up to which it is turned by chance, in place of <see cref="myRotation"/>.</summary>
    public Vector3 myRandomRotation;
    public Vector3 myRotation;

    /// <summary>How much of the point's own angles counts.</summary>
    public Vector3 myRotationMask = Vector3.One;
    public float myScale = 1;

    /// <summary>Hides what the effect shows as long as he whom it follows can't be seen.</summary>
    public bool myHideWhileSourceInvisible;

    /// <summary>A factor for each axis, set from outside.</summary>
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

    /// <summary>What hangs on somebody who is switched off isn't seen either.</summary>
    void SyncActive()
    {
        if (myParentEnable == parent!.ActiveInTree) return;
        myParentEnable = parent.ActiveInTree;
        foreach (var child in Obj.Children) child.Active = myParentEnable;
    }

    void Place()
    {
        var at = hitPos is { } hit ? position - myStartPos + hit : position;
        var turn = hitRotation ?? rotation;
        if (myRotationMask != Vector3.One) turn = Space.Rotation(Space.ToEulerAngles(turn) * myRotationMask);
        var factor = Factor;
        at += Space.Rotate(turn, myScaleOffset ? myOffset * factor : myOffset);
        Obj.Position = myUseGroundHeight ? Utils.ToGround(at) : at;
        Obj.Rotation = turn * Space.Rotation(myRotation);
        Obj.LocalScale = myAddistionScale * myScale * factor;
    }

    /// <summary>How large what it belongs to makes it.</summary>
    float Factor
    {
        get
        {
            if (myUseSkillScale) return skillScale;
            return myScaleByParent ? scale.X : 1;
        }
    }
}

/// <summary>Takes him whom the effect is for along: he is where the effect is.</summary>
public sealed class AttachSourceTrigger : BaseTrigger
{
    bool ended;

    /// <summary>What he takes over.</summary>
    public bool myAttachPos = true, myAttachRotation, myAttachScale;

    protected override void LateFrame()
    {
        if (mySource.IsAlive()) Place();
        else if (!ended)
        {
            ended = true;
            if (myParentSkill is { } skill) LogUtils.Error($"AttachSourceTrigger end, skill = {skill.GetSkillID()}");
            EndAndDestroy();
        }
    }

    public void OnTriggerEnd()
    {
        if (mySource.IsAlive()) Place();
    }

    void Place()
    {
        if (myAttachPos) mySource.Position = Obj.Position;
        if (myAttachRotation) mySource.Rotation = Obj.Rotation;
        if (myAttachScale) mySource.LocalScale = Obj.LocalScale;
    }
}
