using System.Numerics;
using Common;
using Engine;

namespace Client;

// A part of a weapon is launched: a fist on a spring, a ball on a string. The server decides when it flies, sticks and returns.

/// <summary>Base class for these actions. While one of them runs, the part is detached from the weapon.</summary>
public abstract class WeaponPartAction : WeaponAction, IWeaponPartPosAction
{
    SceneObject? myFlyPart;

    public abstract Vector3 GetPartPos();
    public abstract Quaternion GetPartRot();

    protected float Elapsed => TimeManager.Instance.CalcTimeElapsed(myEntity.StartTime);

    /// <param name="effect">ID of the effect that connects part and weapon while the action lasts; 0 or less for none.</param>
    protected void Detach(int effect)
    {
        myFlyPart = myWeapon.myFlyPart;
        if (myFlyPart == null) return;
        myFlyPart.SetParent(null, keepWorld: true);
        UpdateImpl();
        AddEffects(TriggerManager.Instance?.ExecuteTrigger(effect, myFlyPart, myWeapon.Obj));
    }

    protected override void UpdateImpl()
    {
        if (myFlyPart != null) (myFlyPart.Position, myFlyPart.Rotation) = (GetPartPos(), GetPartRot());
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (!IsPartStillDetached()) myWeapon.ResetFlyPart();
    }

    public override void ClearOnDestroy() => myWeapon.ResetFlyPart();

    /// <summary>Whether another of these actions keeps the part detached.</summary>
    protected virtual bool IsPartStillDetached() => false;
}
