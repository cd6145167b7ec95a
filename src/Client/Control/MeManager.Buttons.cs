using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>Sends the button presses and releases of a match to the server, which decides what the local player's character does.</summary>
partial class MeManager
{
    /// <summary>Raised when the server has accepted the release of a skill button.</summary>
    public event Action<GameResponseData?>? OnCharacterSkillUpResponse;

    /// <summary>Raised when the server has answered a request for an aimed shot; the code is 0 if it was accepted.</summary>
    public event Action<GameResponseData?, int>? OnAimSkillResponse;

    /// <summary>Sends the press only if it matters: bare hands attack on press, and some weapons attack while the button is held.</summary>
    public void DoAttackBtnDown(Quaternion rot)
    {
        var weapon = MyCharacter!.myEquipAgent.myWeapon;
        if (weapon != null && SkillInfo.Find(weapon.myWeaponEntity!.GetSkillId()) is not { IsSkillDown: true }) return;
        OperBtnAttackDown.DoOperation(CharacterPosition, rot);
    }

    public void DoAttackBtnUp(Quaternion rot, bool drag, bool canceled) =>
        OperBtnAttackUp.DoOperation(CharacterPosition, rot, drag, canceled);

    public void DoAttackBtnAimUp(Vector3 targetPos, bool canceled) =>
        OperBtnAttackAimUp.DoOperation(CharacterPosition, targetPos, canceled);

    public void DoThrowBtnDown(Quaternion rot) => OperBtnThrowDown.DoOperation(CharacterPosition, rot);

    public void DoThrowBtnUp(Quaternion rot, bool drag, bool canceled) =>
        OperBtnThrowUp.DoOperation(CharacterPosition, rot, drag, canceled);

    public void DoSkillBtnDown(Quaternion rot, int skillIndex) => OperBtnSkillDown.DoOperation(CharacterPosition, rot, skillIndex);

    public void DoSkillBtnUp(Quaternion rot, int skillIndex, bool drag, bool canceled) =>
        OperBtnSkillUp.DoOperation(CharacterPosition, rot, skillIndex, drag, canceled,
            (response, _) => OnCharacterSkillUpResponse?.Invoke(response),
            (_, errCode) => MyEventManager.FireDoCharacterSkillFailed(errCode));

    public void DoSkillBtnAimUp(Vector3 targetPos, int skillIndex)
    {
        var rotation = GetRotationTowards(CharacterPosition, targetPos, otherwise: MyCharacter!.Obj.Rotation);
        OperBtnSkillAimUp.DoOperation(CharacterPosition, rotation, targetPos, skillIndex,
            (response, _) => OnCharacterSkillUpResponse?.Invoke(response));
    }

    public void DoAimAttackBtnDown()
    {
        if (MyCharacter!.myEquipAgent.myWeapon is not WeaponAim weapon || !weapon.HasSkillDown()) return;
        var rotation = GetRotationTowards(CharacterPosition, weapon.myAimPos, otherwise: Agent.GetCharacterRotation());
        OperBtnAimAttackDown.DoOperation(CharacterPosition, rotation, weapon.myAimPos);
    }

    public void DoAimAttackBtnUp()
    {
        if (MyCharacter!.myEquipAgent.myWeapon is not WeaponAim weapon) return;
        var (from, to) = (weapon.myStartPos, weapon.myAimPos);
        var rotation = GetRotationTowards(from, to, otherwise: Agent.GetCharacterRotation());
        OperBtnAimAttackUp.DoOperation(from, rotation, to, (response, errCode) => OnAimSkillResponse?.Invoke(response, errCode));
    }

    public void DoAimExit() => OperBtnAimExit.DoOperation();

    public void DoActionBtnDown() => OperBtnActionDown.DoOperation();
    public void DoActionBtnUp() => OperBtnActionUp.DoOperation();

    public bool TrySwitchWeapon()
    {
        OperSwitchWeapon.DoOperation();
        return true;
    }

    /// <summary>Returns the rotation that faces from one position to another.</summary>
    /// <param name="otherwise">Returned if both positions are the same.</param>
    static Quaternion GetRotationTowards(Vector3 from, Vector3 to, Quaternion otherwise) =>
        Vector3.DistanceSquared(to, from) < Const.Epsilon ? otherwise : Space.LookAlong(to - from);
}
