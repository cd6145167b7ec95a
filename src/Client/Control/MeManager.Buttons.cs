using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>The buttons of a match: each press and release goes to the server, which decides what the own character does.</summary>
partial class MeManager
{
    /// <summary>A skill's button was released, and the server has agreed.</summary>
    public event Action<GameResponseData?>? OnCharacterSkillUpResponse;

    /// <summary>The aimed shot was asked for; the code is 0 when the server has agreed.</summary>
    public event Action<GameResponseData?, int>? OnAimSkillResponse;

    /// <summary>Only a weapon that acts while its button is held needs the press.</summary>
    public void DoAttackBtnDown(Quaternion rot)
    {
        if (MyCharacter!.myEquipAgent.myWeapon is { } weapon
            && GameEntityManager.Instance.GetEntityInfo(weapon.myWeaponEntity!.GetSkillId()) is not SkillInfo { IsSkillDown: true }) return;
        OperBtnAttackDown.DoOperation(Place, rot, null);
    }

    public void DoAttackBtnUp(Quaternion rot, bool drag, bool canceled) => OperBtnAttackUp.DoOperation(Place, rot, drag, canceled, null);
    public void DoAttackBtnAimUp(Vector3 targetPos, bool canceled) => OperBtnAttackAimUp.DoOperation(Place, targetPos, canceled, null);
    public void DoThrowBtnDown(Quaternion rot) => OperBtnThrowDown.DoOperation(Place, rot, null);
    public void DoThrowBtnUp(Quaternion rot, bool drag, bool canceled) => OperBtnThrowUp.DoOperation(Place, rot, drag, canceled, null);
    public void DoSkillBtnDown(Quaternion rot, int skillIndex) => OperBtnSkillDown.DoOperation(Place, rot, skillIndex, null);

    public void DoSkillBtnUp(Quaternion rot, int skillIndex, bool drag, bool canceled) => OperBtnSkillUp.DoOperation(Place, rot, skillIndex, drag, canceled,
        (response, _) => OnCharacterSkillUpResponse?.Invoke(response), (_, errCode) => MyEventManager.FireDoCharacterSkillFailed(errCode));

    public void DoSkillBtnAimUp(Vector3 targetPos, int skillIndex) => OperBtnSkillAimUp.DoOperation(Place, Towards(targetPos, MyCharacter!.Obj.Rotation), targetPos,
        skillIndex, (response, _) => OnCharacterSkillUpResponse?.Invoke(response));

    public void DoAimAttackBtnDown()
    {
        if (MyCharacter!.myEquipAgent.myWeapon is WeaponAim weapon && weapon.HasSkillDown())
            OperBtnAimAttackDown.DoOperation(Place, Towards(weapon.myAimPos, MyCharacter.myMoveAgent.GetCharacterRotation()), weapon.myAimPos, null);
    }

    public void DoAimAttackBtnUp()
    {
        if (MyCharacter!.myEquipAgent.myWeapon is not WeaponAim weapon) return;
        var (from, to) = (weapon.myStartPos, weapon.myAimPos);
        OperBtnAimAttackUp.DoOperation(from, Look(from, to, MyCharacter.myMoveAgent.GetCharacterRotation()), to,
            (response, errCode) => OnAimSkillResponse?.Invoke(response, errCode));
    }

    public void DoAimExit() => OperBtnAimExit.DoOperation(null);

    public void DoActionBtnDown() => OperBtnActionDown.DoOperation(null);
    public void DoActionBtnUp() => OperBtnActionUp.DoOperation(null);

    public bool TrySwitchWeapon()
    {
        OperSwitchWeapon.DoOperation(null);
        return true;
    }

    /// <summary>The rotation that looks from the own character at a place.</summary>
    Quaternion Towards(Vector3 target, Quaternion otherwise) => Look(Place, target, otherwise);

    static Quaternion Look(Vector3 from, Vector3 to, Quaternion otherwise) => Vector3.DistanceSquared(to, from) < Const.Epsilon ? otherwise : Space.Look(to - from);
}
