using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>A gun that can also be aimed at a distant point. Its holder then holds it out in front.</summary>
public sealed class WeaponAim : WeaponGun
{
    /// <summary>The movement of the point that is aimed at.</summary>
    public float myAimSpeed, myAimAcceleration, myAimMaxSpeed;

    /// <summary>The factor for the distance of the camera while aiming.</summary>
    public float myCameraDistScale = 1.2f;

    /// <summary>The state and the parameter of the holder's animator while aiming.</summary>
    public string myAnimStateName = "", myAnimParameter = "";

    /// <summary>The position, rotation and scale of the weapon relative to its holder while aiming.</summary>
    public Vector3 myWeaponPos, myWeaponRot, myWeaponScale = Vector3.One;

    /// <summary>The start of the line along which the player aims.</summary>
    public Vector3 myStartPos { get; set; }

    /// <summary>The point that the player aims at.</summary>
    public Vector3 myAimPos { get; set; }

    public WeaponAimEntity? myWeaponAimEntity => myEntity as WeaponAimEntity;

    public override bool HasSkillDown() => false;

    // The equivalents of HasSkillDown and HasSkillUp for the aimed shot.
    public bool HasAimSkillDown() => BulletType == BulletCostType.Multi;
    public bool HasAimSkillUp() => true;

    public override float GetCD() => SkillInfo.Find(myWeaponAimEntity!.AimInfo.AimSkillId)!.Cd;

    public override void UpdateScale(bool force, bool immediate)
    {
        if (myOwner is not { } owner || myWeaponEntity is not { } entity) return;
        var isAimed = Obj.Parent == null;
        var scaleInHand = entity.Scale / owner.GetScale();
        var target = isAimed ? entity.Scale * myWeaponScale.X : scaleInHand;
        if (!IsScaling && Utils.FloatEqual(Obj.LocalScale.X, target, Const.Epsilon)) return;
        if (isAimed) StartScaling(target, owner.Obj.Position + Space.Rotate(owner.Obj.Rotation, myWeaponPos) * entity.Scale);
        else StartScaling(target, myPickPosition * scaleInHand);
    }
}
