using System.Numerics;
using Common;

namespace Client;

/// <summary>The part is stuck in place and may pull its owner there.</summary>
public class WeaponPartFixedAction : WeaponPartAction
{
    WeaponPartFixedActionEntity myFixedEntity => (WeaponPartFixedActionEntity)myEntity;

    protected override void StartImpl()
    {
        DebugUtils.AssertPositive(myFixedEntity.BackSpeed, nameof(myFixedEntity.BackSpeed));
        Detach(myFixedEntity.BackEffectId);
    }

    public override Vector3 GetPartPos() => myFixedEntity.FixedPos;
    public override Quaternion GetPartRot() => myFixedEntity.FixedRot;

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        myWeapon.myOwner?.myActionAgent.EndActionByType(MyActionType.OwnerMoveByWeaponPart, true);
    }
}
