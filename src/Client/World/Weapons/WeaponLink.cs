using Common;
using Engine;

namespace Client;

/// <summary>A weapon that sends out a part on a string. It only shoots while that part holds a character.</summary>
public sealed class WeaponLink : WeaponWithBullet
{
    public WeaponLinkEntity? myWeaponLinkEntity => myEntity as WeaponLinkEntity;

    public override bool ShootOnSkillStart() => false;

    protected override void MyActionAgent_OnActionStart(SceneObject obj, BaseAction action)
    {
        base.MyActionAgent_OnActionStart(obj, action);
        if (action.myType == MyActionType.WeaponPartStay) StartShoot();
    }

    protected override void MyActionAgent_OnActionEnd(SceneObject obj, BaseAction? action, bool isBreak)
    {
        base.MyActionAgent_OnActionEnd(obj, action, isBreak);
        if (action?.myType == MyActionType.WeaponPartStay) EndShoot();
    }
}
