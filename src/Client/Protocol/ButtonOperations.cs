/*
 * Turns button events into requests: a static class per event packs its arguments into a request
 * object and hands it to GameOperation.Send with its own ReqType. Nothing is stored here and the
 * classes don't call each other, so the caller has to pair a press with its release. Attack and
 * throw share AttackBtnRequest, so only the ReqType tells them apart. Errors are logged, and the
 * releases of a skill and of an aimed attack also ask for ErrorHandling.Callback.
 */
using System.Numerics;
using Common;

namespace Client;

// Presses and releases of the match's buttons. The server decides what they do and broadcasts the result.

public static class OperBtnAttackDown
{
    /// <summary>
    /// Drag and Canceled stay at their defaults, because they are only known on release.
    /// </summary>
    public static void DoOperation(Vector3 pos, Quaternion rot, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_ATTACK_DOWN, new AttackBtnRequest { Pos = pos, Rot = rot }, ErrorHandling.Log, callback);
}

public static class OperBtnAttackUp
{
    /// <summary>
    /// Sent for a canceled press too, with canceled set, so the server learns that the button is no
    /// longer held.
    /// </summary>
    public static void DoOperation(
        Vector3 pos, Quaternion rot, bool drag, bool canceled, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_ATTACK_UP,
            new AttackBtnRequest { Pos = pos, Rot = rot, Drag = drag, Canceled = canceled }, ErrorHandling.Log, callback);
}

public static class OperBtnAttackAimUp
{
    /// <summary>
    /// Sends the target point in place of a rotation and a drag flag, so it needs a different
    /// request type from the plain release.
    /// </summary>
    public static void DoOperation(Vector3 pos, Vector3 targetPos, bool canceled, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_ATTACK_AIM_UP,
            new AttackBtnAimRequest { Pos = pos, TargetPos = targetPos, Canceled = canceled }, ErrorHandling.Log, callback);
}

public static class OperBtnThrowDown
{
    public static void DoOperation(Vector3 pos, Quaternion rot, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_THROW_DOWN, new AttackBtnRequest { Pos = pos, Rot = rot }, ErrorHandling.Log, callback);
}

public static class OperBtnThrowUp
{
    public static void DoOperation(
        Vector3 pos, Quaternion rot, bool drag, bool canceled, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_THROW_UP,
            new AttackBtnRequest { Pos = pos, Rot = rot, Drag = drag, Canceled = canceled }, ErrorHandling.Log, callback);
}

public static class OperBtnSkillDown
{
    /// <summary>
    /// The index tells the server which skill button is meant, so the press and its release must
    /// pass the same one.
    /// </summary>
    public static void DoOperation(Vector3 pos, Quaternion rot, int skillIndex, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_SKILL_DOWN,
            new SkillBtnRequest { Pos = pos, Rot = rot, Index = skillIndex }, ErrorHandling.Log, callback);
}

public static class OperBtnSkillUp
{
    /// <summary>
    /// Splits the result between two callbacks, which is why it asks for ErrorHandling.Callback and
    /// wraps them in a lambda. With errCode 0 only callback runs; with any other code, such as 3,
    /// only failCallback runs. Either may be null, and then that outcome is ignored here.
    /// </summary>
    public static void DoOperation(
        Vector3 pos, Quaternion rot, int skillIndex, bool drag, bool canceled,
        Action<GameResponseData?, int>? callback = null, Action<GameResponseData?, int>? failCallback = null) =>
        GameOperation.Send<GameResponseData>(ReqType.GAME_BTN_SKILL_UP,
            new SkillBtnRequest { Pos = pos, Rot = rot, Index = skillIndex, Drag = drag, Canceled = canceled },
            ErrorHandling.Log | ErrorHandling.Callback,
            (response, errCode) => (errCode == 0 ? callback : failCallback)?.Invoke(response, errCode));
}

public static class OperBtnSkillAimUp
{
    /// <summary>
    /// Carries both the rotation and the target point. There is no canceled flag, so a canceled
    /// skill has to go through OperBtnSkillUp.
    /// </summary>
    public static void DoOperation(
        Vector3 pos, Quaternion rot, Vector3 targetPos, int skillIndex, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_SKILL_AIM_UP,
            new SkillBtnAimRequest { Pos = pos, Rot = rot, TargetPos = targetPos, Index = skillIndex }, ErrorHandling.Log, callback);
}

public static class OperBtnAimAttackDown
{
    public static void DoOperation(Vector3 pos, Quaternion rot, Vector3 targetPos, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_AIM_ATTACK_DOWN,
            new AimAttackBtnRequest { Pos = pos, Rot = rot, TargetPos = targetPos }, ErrorHandling.Log, callback);
}

public static class OperBtnAimAttackUp
{
    /// <summary>
    /// Takes one callback for success and failure, unlike OperBtnSkillUp, so the callback has to
    /// check the error code itself.
    /// </summary>
    public static void DoOperation(Vector3 pos, Quaternion rot, Vector3 targetPos, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_AIM_ATTACK_UP,
            new AimAttackBtnRequest { Pos = pos, Rot = rot, TargetPos = targetPos }, ErrorHandling.Log | ErrorHandling.Callback, callback);
}

public static class OperBtnAimExit
{
    /// <summary>
    /// Needs no arguments, so an empty GameRequestData is sent and the ReqType alone carries the
    /// meaning.
    /// </summary>
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_AIM_EXIT, new GameRequestData(), ErrorHandling.Log, callback);
}

public static class OperBtnActionDown
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_ACTION_DOWN, new GameRequestData(), ErrorHandling.Log, callback);
}

public static class OperBtnActionUp
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BTN_ACTION_UP, new GameRequestData(), ErrorHandling.Log, callback);
}

public static class OperSwitchWeapon
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData(), ErrorHandling.Log, callback);
}
