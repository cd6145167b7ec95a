using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>The buttons that a player presses in a match. What comes of a press everybody is told.</summary>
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
            (buttons, toy, press) => press.Canceled ? 0 : buttons.AttackAimUp(toy, press.TargetPos));
        Add<GameRequestData>(ReqType.GAME_SWITCH_WEAPON, (buttons, toy, _) => buttons.Switch(toy));
        Add<AimAttackBtnRequest>(ReqType.GAME_BTN_AIM_ATTACK_DOWN, (_, _, _) => 0);
        Add<AimAttackBtnRequest>(ReqType.GAME_BTN_AIM_ATTACK_UP, (buttons, toy, press) => buttons.AimUp(toy, press.TargetPos));
        Add<GameRequestData>(ReqType.GAME_BTN_AIM_EXIT, (buttons, toy, _) => buttons.AimExit(toy));
        requests.Add<SkillBtnRequest>(ReqType.GAME_BTN_SKILL_UP, Skill, PlayRequests.RequirePlaying);
        requests.Add<SkillBtnAimRequest>(ReqType.GAME_BTN_SKILL_AIM_UP, Skill, PlayRequests.RequirePlaying);
        requests.Add(ReqType.GAME_BTN_ACTION_DOWN, me => me.Match.Mechanics.Devices.Operate(me.Character!), PlayRequests.RequirePlaying);
        requests.Add(ReqType.GAME_BTN_ACTION_UP, _ => Reply.Done, PlayRequests.RequirePlaying);
        requests.Add<ActionEndRequest>(ReqType.GAME_END_SKILL, EndSkill, PlayRequests.RequirePlaying);

        void Add<T>(int number, Func<Buttons, CharacterEntity, T, int> press) where T : GameRequestData =>
            requests.AddToyRequest<T>(number, (match, toy, request) => press(match.Buttons, toy, request));
    }

    static Reply Skill(MatchPlayer me, SkillBtnRequest press)
    {
        if (press.Canceled) return Reply.Done;
        if (IsLocked(me, press.Index)) return ErrCode.PLAYER_FUNCTION_LIMIT;
        return me.Match.Buttons.Skill(me.Character!, press.Index, FlattenRotation(press.Rot), isAimed: press.Drag);
    }

    static Reply Skill(MatchPlayer me, SkillBtnAimRequest press)
    {
        if (IsLocked(me, press.Index)) return ErrCode.PLAYER_FUNCTION_LIMIT;
        return me.Match.Buttons.Skill(me.Character!, press.Index, FlattenRotation(press.Rot), press.TargetPos);
    }

    /// <summary>Beginners learn trick and dodge one after the other. Robots, who don't come here, have them from the start.</summary>
    static bool IsLocked(MatchPlayer me, int skill) => skill == 0 ? me.Info.IsLimitUniqueSkill : me.Info.IsLimitRoll;

    static Reply EndSkill(MatchPlayer me, ActionEndRequest request)
    {
        var toy = me.Character!;
        var skill = toy.ActionHandler!.Actions.Find(action => action is SkillActionEntity && action.Cookie == request.ActionCookie);
        if (skill == null) return ErrCode.ACTION_NOT_EXIST;
        me.Match.Actions.Stop(toy, skill, except: me);
        return new ActionEndResponse { ActionCookie = request.ActionCookie };
    }

    /// <summary>The direction on the ground, whatever a client says.</summary>
    static Quaternion FlattenRotation(Quaternion rotation) =>
        float.IsFinite(rotation.Length()) ? Space.LookAlong(Space.ToDirection(rotation) with { Y = 0 }) : Quaternion.Identity;
}
