using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The part sticks to a character and moves along.</summary>
public class WeaponPartStayAction : WeaponPartAction
{
    MyCharacter? myCureCharacter;

    protected override void StartImpl()
    {
        var stay = (WeaponPartStayActionEntity)myEntity;
        myCureCharacter = Find<MyCharacter>(stay.CureCharacterId);
        Detach(stay.CureEffectId);
    }

    public override Vector3 GetPartPos()
    {
        var weaponPos = myWeapon.Obj.Position;
        return myCureCharacter.IsAlive() ? myCureCharacter.Obj.Position with { Y = weaponPos.Y } : weaponPos;
    }

    public override Quaternion GetPartRot()
    {
        var toPart = (GetPartPos() - myWeapon.Obj.Position) with { Y = 0 };
        return toPart.LengthSquared() < Const.Epsilon ? Quaternion.Identity : Space.LookAlong(toPart);
    }

    /// <summary>While the weapon is held, a following action returns the part.</summary>
    protected override bool IsPartStillDetached() => myActionAgent.IsCurrentActionType(MyActionType.WeaponArmed);
}
