using Common;

namespace Client;

public class AimAction : CharacterAction
{
    WeaponAim? myWeapon;

    protected override void StartImpl()
    {
        myWeapon = Find<WeaponAim>(((AimActionEntity)myEntity).WeaponId)!;
        Show(fadeSeconds: 0);
    }

    /// <summary>
    /// Keeps the pose. The effect of drawing the weapon uses the same parameter and ends when the character is already aiming, and other
    /// animations may end in the idle state.
    /// </summary>
    protected override void UpdateImpl()
    {
        if (myCharacter!.myAnimationController.IsIdle) Show(AnimationController.DEF_TRANSITION_TIME);
        else Set(true);
    }

    void Show(float fadeSeconds)
    {
        Set(true);
        if (myWeapon!.myAnimStateName != "") myCharacter!.myAnimationController.CrossFade(myWeapon.myAnimStateName, fadeSeconds, 0, 0);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => Set(false);

    void Set(bool isAiming)
    {
        if (myWeapon?.myAnimParameter is { Length: > 0 } name) myCharacter!.myAnimationController.myAnimator.SetBool(name, isAiming);
    }
}
