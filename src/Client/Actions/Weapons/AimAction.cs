using Common;

namespace Client;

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
