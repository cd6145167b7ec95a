using Engine;

namespace Client;

/// <summary>Shakes the button when a weapon is equipped and whenever it is used.</summary>
public sealed class WeaponSkillStatusImage : GameUIBase
{
    Weapon? myWeapon;

    public UIEffectList? myBtnShakeAnim;

    public void Init(Weapon? weapon) => myWeapon = weapon;

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        this.StopListening(previous?.myEquipAgent);
        this.StopListening(previous?.myActionAgent);
        if (current == null) return;
        this.Listen(current.myEquipAgent, nameof(EquipAgent.OnWeaponUpdated), WeaponUpdated);
        this.Listen(current.myActionAgent, nameof(ActionAgent.OnActionStart), ActionStartHandler);
    }

    void WeaponUpdated(MyCharacter character, Weapon? before, Weapon? weapon)
    {
        if (weapon != null) Shake();
    }

    void ActionStartHandler(SceneObject obj, BaseAction action)
    {
        if (action is not SkillAction { myEntity: Common.SkillActionEntity skill }) return;
        if (myWeapon.IsAlive() && skill.WeaponId == myWeapon.myEntity!.Id) Shake();
    }

    void Shake()
    {
        myBtnShakeAnim?.ResetToStart();
        myBtnShakeAnim?.PlayForward();
    }
}
