using System.Numerics;
using Common;

namespace Client;

/// <summary>A weapon under which a character can hide.</summary>
public sealed class WeaponCover : WeaponBreakable
{
    /// <summary>The position of the weapon while it covers a character.</summary>
    public Vector3 myCoverPos;

    /// <summary>The scale of the weapon while it covers a character.</summary>
    public float myCoverScale = 1;

    public WeaponCoverEntity? myWeaponCoverEntity => myEntity as WeaponCoverEntity;

    public override int GetAttackSkill() => 0;

    /// <summary>Lowers the weapon over its holder, who hides under it.</summary>
    public void Cover(MyCharacter holder, bool immediate)
    {
        Obj.SetParent(holder.Obj, keepWorld: true);
        Obj.LocalRotation = Quaternion.Identity;
        if (!immediate) StartScaling(myCoverScale, myCoverPos);
        else
        {
            RefreshScale();
            (Obj.LocalScale, Obj.LocalPosition) = (new(myCoverScale), myCoverPos);
        }
    }

    /// <summary>Does nothing while the weapon covers a character, because its size is fixed then.</summary>
    public override void UpdateScale(bool force, bool immediate)
    {
        if (myOwner == null || Obj.Parent != myOwner.Obj) base.UpdateScale(force, immediate);
    }
}
