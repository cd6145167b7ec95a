using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>Can also be aimed far. Its holder then holds it out before him.</summary>
public sealed class WeaponAim : WeaponGun
{
    /// <summary>How the point that is aimed at moves.</summary>
    public float myAimSpeed, myAimAcceleration, myAimMaxSpeed;

    /// <summary>How much farther away the camera is meanwhile.</summary>
    public float myCameraDistScale = 1.2f;

    /// <summary>What the holder's animator does meanwhile.</summary>
    public string myAnimStateName = "", myAnimParameter = "";

    /// <summary>Where the weapon is held meanwhile, as the holder sees it.</summary>
    public Vector3 myWeaponPos, myWeaponRot, myWeaponScale = Vector3.One;

    /// <summary>From where to where the player aims.</summary>
    public Vector3 myStartPos { get; set; }
    public Vector3 myAimPos { get; set; }

    public WeaponAimEntity? myWeaponAimEntity => myEntity as WeaponAimEntity;

    public override bool HasSkillDown() => false;

    // The same questions for the aimed shot.
    public bool HasAimSkillDown() => BulletType == BulletCostType.Multi;
    public bool HasAimSkillUp() => true;

    public override float GetCD() => SkillInfo.Find(myWeaponAimEntity!.AimInfo.AimSkillId)!.Cd;

    public override void UpdateScale(bool force, bool immediate)
    {
        if (myOwner is not { } owner || myWeaponEntity is not { } entity) return;
        var isAimed = Obj.Parent == null;
        var inHand = entity.Scale / owner.GetScale();
        var target = isAimed ? entity.Scale * myWeaponScale.X : inHand;
        if (!IsScaling && Utils.FloatEqual(Obj.LocalScale.X, target, Const.Epsilon)) return;
        if (isAimed) StartScaling(target, owner.Obj.Position + Space.Rotate(owner.Obj.Rotation, myWeaponPos) * entity.Scale);
        else StartScaling(target, myPickPosition * inHand);
    }
}
