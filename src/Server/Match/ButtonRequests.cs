using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Requests for the buttons that a player presses in a match. The effects of a press are broadcast to everybody.</summary>
sealed class ButtonRequests
{
    public ButtonRequests(RequestTable<MatchPlayer> requests)
    {
        Add<AttackBtnRequest>(ReqType.GAME_BTN_ATTACK_DOWN, (buttons, toy, press) => buttons.AttackDown(toy, FlattenRotation(press.Rot)));
        Add<AttackBtnRequest>(ReqType.GAME_BTN_ATTACK_UP,
            (buttons, toy, press) => buttons.AttackUp(toy, FlattenRotation(press.Rot), press.Drag, press.Canceled));
        Add<AttackBtnRequest>(ReqType.GAME_BTN_THROW_DOWN, (_, _, _) => 0);
        Add<AttackBtnRequest>(ReqType.GAME_BTN_THROW_UP,
            (buttons, toy, press) => press.Canceled ? 0 : buttons.Throw(toy, FlattenRotation(press.Rot), press.Drag));
        Add<SkillBtnRequest>(ReqType.GAME_BTN_SKILL_DOWN, (_, _, _) => 0);
        Add<AttackBtnAimRequest>(ReqType.GAME_BTN_ATTACK_AIM_UP,
            (buttons, toy, press) => press.Canceled ? 0 : buttons.AttackAimUp(toy, GetTarget(press.Pos, press.TargetPos)));
        Add<GameRequestData>(ReqType.GAME_SWITCH_WEAPON, (buttons, toy, _) => buttons.Switch(toy));
        Add<AimAttackBtnRequest>(ReqType.GAME_BTN_AIM_ATTACK_DOWN, (_, _, _) => 0);
        Add<AimAttackBtnRequest>(ReqType.GAME_BTN_AIM_ATTACK_UP, (buttons, toy, press) => buttons.AimUp(toy, press.TargetPos));
        Add<GameRequestData>(ReqType.GAME_BTN_AIM_EXIT, (buttons, toy, _) => buttons.AimExit(toy));
        requests.Add<SkillBtnRequest>(ReqType.GAME_BTN_SKILL_UP, Skill, PlayRequests.RequirePlaying);
        requests.Add<SkillBtnAimRequest>(ReqType.GAME_BTN_SKILL_AIM_UP, Skill, PlayRequests.RequirePlaying);
        requests.Add(ReqType.GAME_BTN_ACTION_DOWN, player => player.Match.Mechanics.Devices.Operate(player.Character!),
            PlayRequests.RequirePlaying);
        requests.Add(ReqType.GAME_BTN_ACTION_UP, _ => Reply.Done, PlayRequests.RequirePlaying);
        requests.Add<ActionEndRequest>(ReqType.GAME_END_SKILL, EndSkill, PlayRequests.RequirePlaying);

        void Add<T>(int number, Func<Buttons, CharacterEntity, T, int> handle) where T : GameRequestData =>
            requests.AddToyRequest<T>(number, (match, toy, request) => handle(match.Buttons, toy, request));
    }

    static Reply Skill(MatchPlayer player, SkillBtnRequest press)
    {
        if (press.Canceled) return Reply.Done;
        if (IsLocked(player, press.Index)) return ErrCode.PLAYER_FUNCTION_LIMIT;
        return player.Match.Buttons.Skill(player.Character!, press.Index, FlattenRotation(press.Rot), isAimed: press.Drag);
    }

    static Reply Skill(MatchPlayer player, SkillBtnAimRequest press)
    {
        if (IsLocked(player, press.Index)) return ErrCode.PLAYER_FUNCTION_LIMIT;
        return player.Match.Buttons.Skill(player.Character!, press.Index, FlattenRotation(press.Rot), GetTarget(press.Pos, press.TargetPos));
    }

    /// <summary>
    /// Returns the position at which a player aims, or null if the server has to choose the target: a button that isn't dragged aims at the
    /// toy itself.
    /// </summary>
    static Vector3? GetTarget(Vector3 toy, Vector3 target) => Vector3.Distance(toy, target) < 0.1f ? null : target;

    /// <summary>
    /// Whether the player hasn't unlocked this skill yet. Beginners unlock trick and dodge one after the other. Robots don't use these
    /// requests, so they have both from the start.
    /// </summary>
    static bool IsLocked(MatchPlayer player, int skill) => skill == 0 ? player.Info.IsLimitUniqueSkill : player.Info.IsLimitRoll;

    static Reply EndSkill(MatchPlayer player, ActionEndRequest request)
    {
        var toy = player.Character!;
        var skill = toy.ActionHandler!.Actions.Find(action => action is SkillActionEntity && action.Cookie == request.ActionCookie);
        if (skill == null) return ErrCode.ACTION_NOT_EXIST;
        player.Match.Actions.Stop(toy, skill, except: player);
        return new ActionEndResponse { ActionCookie = request.ActionCookie };
    }

    /// <summary>Reduces a rotation to its heading on the ground. Invalid values sent by a client become the identity.</summary>
    static Quaternion FlattenRotation(Quaternion rotation) =>
        float.IsFinite(rotation.Length()) ? Space.LookAlong(Space.ToDirection(rotation) with { Y = 0 }) : Quaternion.Identity;
}
