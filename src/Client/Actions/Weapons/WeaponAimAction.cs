using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The holder aims: it holds the weapon out in front, and the weapon turns with it.</summary>
public class WeaponAimAction : WeaponAction
{
    MyCharacter? myCharacter;
    Quaternion myWeaponRot;

    WeaponArmedAction? ArmedAction => myActionAgent.GetAction<WeaponArmedAction>();

    protected override void StartImpl()
    {
        var weapon = (WeaponAim)myWeapon;
        var holder = Find<MyCharacter>(((WeaponAimActionEntity)myEntity).CharacterId)!;
        myCharacter = holder;
        ArmedAction?.Detach();
        myWeaponRot = Space.Rotation(weapon.myWeaponRot);
        weapon.Obj.Position = holder.Obj.Position + Space.Rotate(holder.Obj.Rotation, weapon.myWeaponPos);
        weapon.Obj.Rotation = holder.Obj.Rotation * myWeaponRot;
        weapon.Obj.LocalScale = weapon.myWeaponEntity!.Scale * weapon.myWeaponScale;
        Follow(holder);
        holder.OnVisibleUpdated += Follow;
    }

    /// <summary>
    /// Hides the weapon with its holder, so that an enemy doesn't see it float above the grass in which the holder hides.
    /// </summary>
    void Follow(MyGameObject holder) => myWeapon.SetVisible(holder.Visible, VisibleFlag.AIM);

    protected override void UpdateImpl()
    {
        if (myCharacter.IsAlive()) myWeapon.Obj.Rotation = myCharacter.Obj.Rotation * myWeaponRot;
    }

    public override void ClearOnDestroy()
    {
        myCharacter?.OnVisibleUpdated -= Follow;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        ClearOnDestroy();
        myWeapon.SetVisible(true, VisibleFlag.AIM);
        if (!myCharacter.IsAlive()) return;
        myWeapon.Obj.LocalScale /= ((WeaponAim)myWeapon).myWeaponScale;
        ArmedAction?.Attach();
    }
}
