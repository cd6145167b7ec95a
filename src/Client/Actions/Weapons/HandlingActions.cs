using Common;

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

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myCharacter!.myAnimationController.OnCoverEnd();
        myCharacter.myAnimationController.UpdateWeaponPostfix();
    }
}
