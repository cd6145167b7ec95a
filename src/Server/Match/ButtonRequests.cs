using System.Numerics;
using Common;

namespace Server;

/// <summary>The buttons that a player presses in a match. What comes of a press everybody is told.</summary>
sealed class ButtonRequests
{
    public ButtonRequests(RequestTable<MatchPlayer> requests)
    {
        Add<AttackBtnRequest>(ReqType.GAME_BTN_ATTACK_DOWN, (me, press) => me.Buttons.AttackDown(me.Toy, Look(press.Rot)));
        Add<AttackBtnRequest>(ReqType.GAME_BTN_ATTACK_UP, (me, press) => me.Buttons.AttackUp(me.Toy, Look(press.Rot), press.Drag, press.Canceled));
        Add<AttackBtnRequest>(ReqType.GAME_BTN_THROW_DOWN, (_, _) => 0);
        Add<AttackBtnRequest>(ReqType.GAME_BTN_THROW_UP, (me, press) => press.Canceled ? 0 : me.Buttons.Throw(me.Toy, Look(press.Rot), press.Drag));
        Add<SkillBtnRequest>(ReqType.GAME_BTN_SKILL_DOWN, (_, _) => 0);
        Add<AttackBtnAimRequest>(ReqType.GAME_BTN_ATTACK_AIM_UP, (me, press) => press.Canceled ? 0 : me.Buttons.AttackAimUp(me.Toy, press.TargetPos));
        Add<GameRequestData>(ReqType.GAME_SWITCH_WEAPON, (me, _) => me.Buttons.Switch(me.Toy));
        Add<AimAttackBtnRequest>(ReqType.GAME_BTN_AIM_ATTACK_DOWN, (_, _) => 0);
        Add<AimAttackBtnRequest>(ReqType.GAME_BTN_AIM_ATTACK_UP, (me, press) => me.Buttons.AimUp(me.Toy, press.TargetPos));
        Add<GameRequestData>(ReqType.GAME_BTN_AIM_EXIT, (me, _) => me.Buttons.AimExit(me.Toy));
        requests.Add<SkillBtnRequest>(ReqType.GAME_BTN_SKILL_UP, (me, press) => press.Canceled ? 0
            : Refusal(me, press.Index) is > 0 and var refusal ? refusal : me.Match.Buttons.Skill(me.Character!, press.Index, Look(press.Rot), isAimed: press.Drag), PlayRequests.Playing);
        requests.Add<SkillBtnAimRequest>(ReqType.GAME_BTN_SKILL_AIM_UP, (me, press) =>
            Refusal(me, press.Index) is > 0 and var refusal ? refusal : me.Match.Buttons.Skill(me.Character!, press.Index, Look(press.Rot), press.TargetPos), PlayRequests.Playing);
        requests.Add(ReqType.GAME_BTN_ACTION_DOWN, me => me.Match.Things.Devices.Operate(me.Character!), PlayRequests.Playing);
        requests.Add(ReqType.GAME_BTN_ACTION_UP, _ => Reply.Done, PlayRequests.Playing);
        requests.Add<ActionEndRequest>(ReqType.GAME_END_SKILL, EndSkill, PlayRequests.Playing);

        void Add<T>(int number, Func<(Buttons Buttons, CharacterEntity Toy), T, int> press) where T : GameRequestData =>
            requests.Add<T>(number, (me, request) => press((me.Match.Buttons, me.Character!), request), PlayRequests.Playing);
    }

    /// <summary>Beginners learn trick and dodge one after the other. Robots, who don't come here, have them from the start.</summary>
    static int Refusal(MatchPlayer me, int skill) => (skill == 0 ? me.Seat.IsLimitUniqueSkill : me.Seat.IsLimitRoll) ? ErrCode.PLAYER_FUNCTION_LIMIT : 0;

    static Reply EndSkill(MatchPlayer me, ActionEndRequest request)
    {
        if (me.Character!.ActionHandler!.Actions.Find(action => action is SkillActionEntity && action.Cookie == request.ActionCookie) is not { } skill) return ErrCode.ACTION_NOT_EXIST;
        me.Match.Actions.Stop(me.Character, skill, except: me);
        return new ActionEndResponse { ActionCookie = request.ActionCookie };
    }

    /// <summary>The direction on the ground, whatever a client says.</summary>
    static Quaternion Look(Quaternion rotation) =>
        float.IsFinite(rotation.Length()) ? Base.Space.Look(Base.Space.Rotate(rotation, Base.Space.Forward) with { Y = 0 }) : Quaternion.Identity;
}
