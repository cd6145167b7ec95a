using System.Numerics;
using Common;

namespace Client;

public class WeaponPartFlyAction : WeaponPartAction
{
    IAnimation? myTrack;

    /// <summary>Whether the log already says that the weapon has no such part, because updates run in every frame.</summary>
    bool isMissingPartLogged;

    protected WeaponPartFlyActionEntity myFlyEntity => (WeaponPartFlyActionEntity)myEntity;

    protected override void StartImpl()
    {
        if (myWeapon.myFlyPart == null) LogUtils.Error("WeaponPartFlyAction StartImpl myFlyPart == null");
        myTrack = myFlyEntity.TrackName != "" ? AnimationManager.Instance.GetAnimationData(myFlyEntity.TrackName) : null;
        Detach(myFlyEntity.FlyEffectId);
    }

    public override Vector3 GetPartPos() => Pose.Pos;
    public override Quaternion GetPartRot() => Pose.Rot;

    (Vector3 Pos, Quaternion Rot) Pose =>
        myTrack.GetPose(myFlyEntity.StartPos, myFlyEntity.Rot, myFlyEntity.Speed * Elapsed, myFlyEntity.MaxLength);

    protected override void UpdateImpl()
    {
        if (myWeapon.myFlyPart == null && !isMissingPartLogged)
        {
            LogUtils.Error("WeaponPartFlyAction UpdateImpl myFlyPart == null");
            isMissingPartLogged = true;
        }
        base.UpdateImpl();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (!IsPartStillDetached() && myWeapon.myFlyPart == null) LogUtils.Error("WeaponPartFlyAction UpdateImpl EndImpl == null");
        base.EndImpl(isBreak, nextAction);
    }

    protected override bool IsPartStillDetached() => myActionAgent.IsCurrentActionType(MyActionType.WeaponPartBack)
        || myActionAgent.IsCurrentActionType(MyActionType.WeaponPartFixed)
        || myActionAgent.IsCurrentActionType(MyActionType.WeaponPartStay);
}
