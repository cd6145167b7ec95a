using Common;
using Engine;

namespace Client;

/// <summary>The object hangs on a weapon part that also hurts it. The damage effect keeps playing if the object leaves the match.</summary>
public class CatchedWithDamageByWeaponPartAction : CatchedByWeaponPartAction
{
    SceneObject? myEffect;

    protected override void StartImpl()
    {
        base.StartImpl();
        var effect = ((CatchedWithDamageByWeaponPartActionEntity)myEntity).DamageEffectId;
        myEffect = TriggerManager.Instance?.ExecuteTrigger(effect, myObject.Obj, myWeapon?.myOwner?.Obj);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        TriggerManager.EndTrigger(myEffect);
    }
}
