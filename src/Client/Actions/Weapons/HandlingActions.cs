using Common;
using Engine;

namespace Client;

// What a character does with weapons. What that changes in the records stands there.

public class ArmWeaponAction : CharacterAction
{
    protected override void StartImpl() => SetHeldWeapon(Find<Weapon>(((ArmWeaponActionEntity)myEntity).WeaponId));
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => SetHeldWeapon(null);

    void SetHeldWeapon(Weapon? weapon)
    {
        myCharacter!.myEquipAgent.myWeapon = weapon;
        myCharacter.myAnimationController.UpdateWeaponPostfix();
        // Its size was reckoned for the hand after it had been put there.
        weapon?.UpdateScale(force: false, immediate: myActionAgent.IsRebuilding);
    }
}

/// <summary>Has put a second weapon away.</summary>
public class SpareWeaponAction : CharacterAction
{
    protected override void StartImpl() =>
        myCharacter!.myEquipAgent.mySpareWeapon = Find<Weapon>(((SpareWeaponActionEntity)myEntity).WeaponId);

    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => myCharacter!.myEquipAgent.mySpareWeapon = null;
}

public class AimAction : CharacterAction
{
    WeaponAim? myWeapon;

    protected override void StartImpl()
    {
        myWeapon = Find<WeaponAim>(((AimActionEntity)myEntity).WeaponId)!;
        Set(true);
        if (myWeapon.myAnimStateName != "") myCharacter!.myAnimationController.CrossFade(myWeapon.myAnimStateName, 0, 0, 0);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => Set(false);

    void Set(bool aims)
    {
        if (myWeapon?.myAnimParameter is { Length: > 0 } name) myCharacter!.myAnimationController.myAnimator.SetBool(name, aims);
    }
}

/// <summary>Holds a weapon back: its properties grow with the charge.</summary>
public class WeaponChargeAction : CharacterAction
{
    double myStartTime;
    bool myUpdateEnd;

    protected override void StartImpl() => myStartTime = Time.Seconds;

    protected override void UpdateImpl()
    {
        if (myUpdateEnd) return;
        var charge = (WeaponChargeActionEntity)myEntity;
        myUpdateEnd = charge.Time <= 0;
        var grown = myUpdateEnd ? charge.Percent : (float)(Time.Seconds - myStartTime) / charge.Time;
        var percent = Math.Clamp(grown, 0, 1);
        var props = charge.Props;
        // Only some charges change the speed.
        props.Remove(PropType.Speed, out var speed);
        foreach (var (type, value) in props.ToArray()) props[type] = (int)(value * percent);
        if (charge.SkillPropDict.TryGetValue(PropType.WeaponChargeAdditionSpeed, out var more))
            props[PropType.Speed] = (int)((more + speed) * percent);
        myCharacter!.myCharacterEntity!.SetActionProp(charge.PropCookie, props);
        myCharacter.myEquipAgent.myWeapon?.UpdateScale(force: true, immediate: true);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // One charge hands over to the next.
        if (nextAction?.myType == MyActionType.WeaponCharge) return;
        myCharacter!.myCharacterEntity!.RemoveActionProp(((WeaponChargeActionEntity)myEntity).PropCookie);
    }
}

public class ThrowWeaponAction : TimedAction
{
    protected override void StartImpl()
    {
        var character = (MyCharacter)myObject;
        character.myMoveAgent.SetRotation(((ThrowWeaponActionEntity)myEntity).Rot);
        character.myAnimationController.OnThrow(0);
        TriggerManager.Play(TriggerManager.Instance?.myThrowWeaponTrigger, character.Obj);
    }
}

public class CatchWeaponAction : TimedAction
{
    protected override void StartImpl() => ((MyCharacter)myObject).myAnimationController.OnCatch();
}

public class SpecialWeaponAction : StatusAction;

/// <summary>Hides under a weapon, and crawls about with it.</summary>
public class CoveredAction : CharacterAction
{
    protected override void StartImpl()
    {
        myCharacter!.myAnimationController.OnCovered();
        myCharacter.myAnimationController.UpdateWeaponPostfix();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => myCharacter!.myAnimationController.UpdateWeaponPostfix();
}
