using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>The weapon is put away, because its holder has another one in hand.</summary>
public class WeaponSparedAction : WeaponAction
{
    MyCharacter? myCharacter;

    protected override void StartImpl()
    {
        var weapon = myWeapon;
        weapon.myOwner = myCharacter = Find<MyCharacter>(((WeaponSparedActionEntity)myEntity).CharacterId)!;
        weapon.Obj.SetParent(myCharacter.myAttachAgent.getBone(weapon.myPickBone), keepWorld: true);
        (weapon.Obj.LocalPosition, weapon.Obj.LocalRotation) = (weapon.myPickPosition, Space.Rotation(weapon.myPickRotation));
        weapon.Obj.LocalScale = Vector3.One;
        weapon.SetVisible(false, VisibleFlag.SPARE);
        weapon.OnSpared();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myWeapon.myOwner = null;
        myWeapon.SetVisible(true, VisibleFlag.SPARE);
        PlaceInWorld(myCharacter);
        myWeapon.RefreshScale();
        myWeapon.OnSpareEnd();
    }
}
