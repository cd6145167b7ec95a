using Common;
using Engine;

namespace Client;

// Actions of characters that handle weapons. The action entities change the state of the match.

public class ArmWeaponAction : CharacterAction
{
    protected override void StartImpl() => SetHeldWeapon(Find<Weapon>(((ArmWeaponActionEntity)myEntity).WeaponId));
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => SetHeldWeapon(null);

    void SetHeldWeapon(Weapon? weapon)
    {
        myCharacter!.myEquipAgent.myWeapon = weapon;
        myCharacter.myAnimationController.UpdateWeaponPostfix();
        // The weapon was attached before its size in this hand was known, so update the size now.
        weapon?.UpdateScale(force: false, immediate: myActionAgent.IsRebuilding);
    }
}

/// <summary>The character carries a second weapon, which is put away.</summary>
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

    void Set(bool isAiming)
    {
        if (myWeapon?.myAnimParameter is { Length: > 0 } name) myCharacter!.myAnimationController.myAnimator.SetBool(name, isAiming);
    }
}

/// <summary>Charges a weapon. The character's properties grow with the charge.</summary>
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
        var progress = myUpdateEnd ? charge.Percent : (float)(Time.Seconds - myStartTime) / charge.Time;
        var percent = Math.Clamp(progress, 0, 1);
        var props = charge.Props;
        // The speed only changes if the skill says so.
        props.Remove(PropType.Speed, out var speed);
        foreach (var (type, value) in props.ToArray()) props[type] = (int)(value * percent);
        if (charge.SkillPropDict.TryGetValue(PropType.WeaponChargeAdditionSpeed, out var extraSpeed))
            props[PropType.Speed] = (int)((extraSpeed + speed) * percent);
        myCharacter!.myCharacterEntity!.SetActionProp(charge.PropCookie, props);
        myCharacter.myEquipAgent.myWeapon?.UpdateScale(force: true, immediate: true);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // Keep the properties if another charge follows, because it takes them over.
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

/// <summary>The character hides under a weapon and crawls around with it.</summary>
public class CoveredAction : CharacterAction
{
    protected override void StartImpl()
    {
        myCharacter!.myAnimationController.OnCovered();
        myCharacter.myAnimationController.UpdateWeaponPostfix();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => myCharacter!.myAnimationController.UpdateWeaponPostfix();
}
