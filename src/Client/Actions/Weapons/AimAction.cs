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

    /// <summary>
    /// Keeps the pose: the effect of drawing the weapon uses the same parameter, and ends when the character is already aiming.
    /// </summary>
    protected override void UpdateImpl() => Set(true);

    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => Set(false);

    void Set(bool isAiming)
    {
        if (myWeapon?.myAnimParameter is { Length: > 0 } name) myCharacter!.myAnimationController.myAnimator.SetBool(name, isAiming);
    }
}
