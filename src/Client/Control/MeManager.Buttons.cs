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

    /// <summary>Empty hands hit with the press. Of weapons only those need it that act while their button is held.</summary>
    public void DoAttackBtnDown(Quaternion rot)
    {
        var weapon = MyCharacter!.myEquipAgent.myWeapon;
        if (weapon != null && SkillInfo.Find(weapon.myWeaponEntity!.GetSkillId()) is not { IsSkillDown: true }) return;
        OperBtnAttackDown.DoOperation(Place, rot);
    }

    public void DoAttackBtnUp(Quaternion rot, bool drag, bool canceled) => OperBtnAttackUp.DoOperation(Place, rot, drag, canceled);
    public void DoAttackBtnAimUp(Vector3 targetPos, bool canceled) => OperBtnAttackAimUp.DoOperation(Place, targetPos, canceled);
    public void DoThrowBtnDown(Quaternion rot) => OperBtnThrowDown.DoOperation(Place, rot);
    public void DoThrowBtnUp(Quaternion rot, bool drag, bool canceled) => OperBtnThrowUp.DoOperation(Place, rot, drag, canceled);
    public void DoSkillBtnDown(Quaternion rot, int skillIndex) => OperBtnSkillDown.DoOperation(Place, rot, skillIndex);

    public void DoSkillBtnUp(Quaternion rot, int skillIndex, bool drag, bool canceled) =>
        OperBtnSkillUp.DoOperation(Place, rot, skillIndex, drag, canceled,
            (response, _) => OnCharacterSkillUpResponse?.Invoke(response),
            (_, errCode) => MyEventManager.FireDoCharacterSkillFailed(errCode));

    public void DoSkillBtnAimUp(Vector3 targetPos, int skillIndex)
    {
        var look = GetRotationTowards(Place, targetPos, otherwise: MyCharacter!.Obj.Rotation);
        OperBtnSkillAimUp.DoOperation(Place, look, targetPos, skillIndex, (response, _) => OnCharacterSkillUpResponse?.Invoke(response));
    }

    public void DoAimAttackBtnDown()
    {
        if (MyCharacter!.myEquipAgent.myWeapon is not WeaponAim weapon || !weapon.HasSkillDown()) return;
        var look = GetRotationTowards(Place, weapon.myAimPos, otherwise: Agent.GetCharacterRotation());
        OperBtnAimAttackDown.DoOperation(Place, look, weapon.myAimPos);
    }

    public void DoAimAttackBtnUp()
    {
        if (MyCharacter!.myEquipAgent.myWeapon is not WeaponAim weapon) return;
        var (from, to) = (weapon.myStartPos, weapon.myAimPos);
        var look = GetRotationTowards(from, to, otherwise: Agent.GetCharacterRotation());
        OperBtnAimAttackUp.DoOperation(from, look, to, (response, errCode) => OnAimSkillResponse?.Invoke(response, errCode));
    }

    public void DoAimExit() => OperBtnAimExit.DoOperation();

    public void DoActionBtnDown() => OperBtnActionDown.DoOperation();
    public void DoActionBtnUp() => OperBtnActionUp.DoOperation();

    public bool TrySwitchWeapon()
    {
        OperSwitchWeapon.DoOperation();
        return true;
    }

    /// <summary>The rotation that looks from one place at another.</summary>
    /// <param name="otherwise">When both are the same.</param>
    static Quaternion GetRotationTowards(Vector3 from, Vector3 to, Quaternion otherwise) =>
        Vector3.DistanceSquared(to, from) < Const.Epsilon ? otherwise : Space.LookAlong(to - from);
}
