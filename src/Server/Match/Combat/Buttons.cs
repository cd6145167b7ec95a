using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// What the buttons of a toy do now. People and robots press the same ones. Empty hands hit when the button is pressed, weapons when it is
/// released, for only then does a drag have a direction. A skill that lasts as long as its button begins with the press, and what follows
/// from it with the release: a bow shoots, a lid strikes.
/// </summary>
sealed class Buttons(Match match)
{
    /// <summary>A press that comes a moment too early is kept for so long, and done as soon as it can be.</summary>
    const float InputBufferSeconds = 0.25f;

    /// <summary>
    /// So long while a player's toy is in the middle of something, so that quick fingers lose nothing: dodges, throws and most blows take
    /// less. Robots press when it's time.
    /// </summary>
    const float BusyInputBufferSeconds = 0.45f;

    /// <summary>So long for the wish to have the other weapon: the slowest blow takes less.</summary>
    const float SwitchBufferSeconds = 2;

    AutoAim Aims => new(match.Movement.Ground);

    readonly Dictionary<CharacterEntity, (long Until, Func<int> Press)> bufferedPresses = [];

    /// <summary>Who waits for his other weapon, and until when. He may hit on meanwhile.</summary>
    readonly Dictionary<CharacterEntity, long> switching = [];

    /// <summary>Whose button is down for a weapon that is held up: after stars it goes up again by itself.</summary>
    readonly Dictionary<CharacterEntity, WeaponEntity> pressedWeapons = [];
    readonly HashSet<CharacterEntity> attackedOnPress = [];

    // ---- attack

    /// <param name="isAimed">Whether the direction is the player's wish. Otherwise the toy turns to the nearest enemy in reach.</param>
    public int AttackDown(CharacterEntity toy, Quaternion look, bool isAimed = false)
    {
        pressedWeapons.Remove(toy);
        if (match.Holding.HeldWeapon(toy) is { } weapon)
        {
            if (!match.Holding.UseOf(weapon).LastsWhileHeld(toy)) return 0;
            pressedWeapons[toy] = weapon;
            StartHeldSkill(toy, weapon, look);
            return 0;
        }
        attackedOnPress.Add(toy);
        return PressAttack(toy, look, isAimed);
    }

    public int AttackUp(CharacterEntity toy, Quaternion look, bool isAimed = false, bool isCanceled = false)
    {
        // What he has changed it for doesn't strike when he lets go.
        if (pressedWeapons.Remove(toy, out var weapon)) return toy.Weapon == weapon.Id ? ReleaseHeldSkill(toy, weapon, look, isAimed, isCanceled) : 0;
        var isDone = attackedOnPress.Remove(toy);
        if (isDone || isCanceled) return 0;
        // He has pressed while he still held what flies by now.
        if (match.Holding.HeldWeapon(toy) is not { } own) return PressAttack(toy, look, isAimed);
        // He has let go before he saw that he aims.
        if (AimOf(toy) != null) return ReleaseHeldSkill(toy, own, look, isAimed, isCanceled);
        // What is held begins with a press. He may have stopped aiming since.
        return match.Holding.UseOf(own).LastsWhileHeld(toy) ? 0 : PressAttack(toy, look, isAimed);
    }

    /// <summary>Nobody's finger is on a button any more: a link is lost, or somebody else steers the toy.</summary>
    public void ReleaseAll(CharacterEntity toy)
    {
        AttackUp(toy, toy.Rot, isCanceled: true);
        AimExit(toy);
    }

    /// <summary>A weapon that he runs over while he strikes doesn't swing by itself, and nothing holds itself up.</summary>
    int PressAttack(CharacterEntity toy, Quaternion look, bool isAimed)
    {
        var holdsOwn = SameWeaponCheck(toy);
        return PressOrBuffer(toy, () => toy.Weapon < 1 || holdsOwn() ? Attack(toy, look, isAimed) : 0);
    }

    /// <summary>A weapon whose blow is aimed at a place strikes there.</summary>
    public int AttackAimUp(CharacterEntity toy, Vector3 target)
    {
        if (match.Holding.HeldWeapon(toy) is not { } weapon) return ErrCode.WEAPON_NOT_EXIST;
        return PressOrBuffer(toy, () => toy.Weapon == weapon.Id ? Attack(toy, Towards(toy, target), isAimed: true, target) : 0);
    }

    /// <summary>Shoots where a weapon is aimed, which ends the aiming.</summary>
    public int AimUp(CharacterEntity toy, Vector3 target)
    {
        if (AimOf(toy) is not { } aim || match.Holding.HeldWeapon(toy) is not WeaponAimEntity weapon) return ErrCode.ACTION_NOT_EXIST;
        var code = match.Skills.Start(toy, weapon.AimInfo.AimSkillId, Towards(toy, target), target, weapon);
        // Flattened he can't shoot, but his finger is off the button all the same.
        match.Actions.Stop(toy, aim);
        return code;
    }

    public int AimExit(CharacterEntity toy)
    {
        if (AimOf(toy) is not { } aim) return ErrCode.ACTION_NOT_EXIST;
        match.Actions.Stop(toy, aim);
        return 0;
    }

    // ---- the other buttons

    /// <summary>Whoever presses twice doesn't dive after what he has thrown, nor throw what he has dived for.</summary>
    public int Throw(CharacterEntity toy, Quaternion look, bool isAimed = false)
    {
        if (toy.IsRunning(MyActionType.Throw) || toy.IsRunning(MyActionType.PickSkill)) return 0;
        var wasEmpty = toy.Weapon < 1;
        var holdsOwn = SameWeaponCheck(toy);
        return PressOrBuffer(toy, () => holdsOwn() && wasEmpty == (toy.Weapon < 1) ? PressInterruptingHold(toy, () => ThrowNow(toy, look, isAimed)) : 0);
    }

    /// <summary>Tells later whether a toy's hand is as it is now, or holds what is put away now.</summary>
    static Func<bool> SameWeaponCheck(CharacterEntity toy)
    {
        var (held, spare) = (toy.Weapon, toy.SpareWeapon);
        return () => toy.Weapon == held || toy.Weapon > 0 && toy.Weapon == spare;
    }

    /// <param name="index">Its place in the toy's list: the trick, the dodge.</param>
    /// <param name="target">The place that was aimed at.</param>
    /// <param name="isAimed">Whether the direction is the player's wish.</param>
    public int Skill(CharacterEntity toy, int index, Quaternion look, Vector3? target = null, bool isAimed = false)
    {
        var skill = toy.CharacterInfo.SkillList.ElementAtOrDefault(index);
        if (skill < 1) return ErrCode.CHARACTER_SKILL_NOT_EXISTS;
        return PressOrBuffer(toy, () => PressInterruptingHold(toy, Use));

        int Use() => isAimed || target != null ? match.Skills.Start(toy, skill, look, target) : StartAutoAimed(toy, skill, look);
    }

    /// <summary>Uses a skill that wasn't aimed.</summary>
    public int StartAutoAimed(CharacterEntity toy, int skill, Quaternion look)
    {
        var meant = Space.LookAlong(AutoAimDirection(toy, skill, look));
        if (SkillInfo.Find(skill) is not { NeedAim: true } info) return match.Skills.Start(toy, skill, meant);
        var from = match.Movement.PredictedPos(toy);
        var way = Aims.GetAimVector(toy, info, from, Space.ToDirection(look));
        return match.Skills.Start(toy, skill, meant, from + way);
    }

    /// <summary>Tells a player that his toy is now angry enough for its trick.</summary>
    public void SendSkillReady(CharacterEntity toy, int before, int now)
    {
        if (SkillInfo.Find(toy.CharacterInfo.SkillList.FirstOrDefault()) is not { } trick) return;
        if (before >= trick.CostAnger || now < trick.CostAnger) return;
        if (match.Seats.FindPlayer(toy) is { } player) match.Send(player, MsgType.GAME_SKILL_READY, new SkillReadyMsg { EntityId = toy.Id });
    }

    public int Switch(CharacterEntity toy)
    {
        switching.Remove(toy);
        var code = SwitchNow(toy);
        if (!IsTooEarly(code)) return code;
        switching[toy] = match.Scheduler.TimeAfter(SwitchBufferSeconds);
        return 0;
    }

    int SwitchNow(CharacterEntity toy) => PressInterruptingHold(toy, () => match.Holding.Switch(toy));

    void SwitchIfWanted(CharacterEntity toy)
    {
        if (!switching.TryGetValue(toy, out var until)) return;
        var isPast = match.Scheduler.Now > until || !match.Game.HasEntity(toy.Id);
        if (isPast || SwitchNow(toy) == 0) switching.Remove(toy);
    }

    /// <summary>Does what was pressed too early, and raises again what stars have lowered.</summary>
    public void Step()
    {
        foreach (var toy in switching.Keys.ToList()) SwitchIfWanted(toy);
        foreach (var (toy, press) in bufferedPresses.ToList())
        {
            var isPast = match.Scheduler.Now > press.Until || !match.Game.HasEntity(toy.Id);
            if (isPast || press.Press() == 0) bufferedPresses.Remove(toy);
        }
        foreach (var (toy, weapon) in pressedWeapons.ToList())
            if (AimOf(toy) != null) pressedWeapons.Remove(toy);
            else if (toy.Weapon == weapon.Id && match.Skills.Find(weapon) == null) StartHeldSkill(toy, weapon, toy.Rot);
    }

    int PressOrBuffer(CharacterEntity toy, Func<int> press)
    {
        bufferedPresses.Remove(toy);
        // Whoever hits again as soon as he can wants to do so with the weapon that he has asked for.
        SwitchIfWanted(toy);
        var code = press();
        if (!IsTooEarly(code)) return code;
        var isBusy = !MatchActions.CanStart(toy, MyActionType.Skill) && match.Seats.FindPlayer(toy) is { Brain: null };
        bufferedPresses[toy] = (match.Scheduler.TimeAfter(isBusy ? BusyInputBufferSeconds : InputBufferSeconds), press);
        return 0;
    }

    static bool IsTooEarly(int code) => code is ErrCode.ACTION_DISCARD or ErrCode.SKILL_CD;

    /// <summary>What is held up gives way to everything else.</summary>
    int PressInterruptingHold(CharacterEntity toy, Func<int> press)
    {
        var code = press();
        if (!IsTooEarly(code) || FindHeldSkill(toy) is not { Action: { } raised }) return code;
        match.Actions.Stop(toy, raised);
        return press();
    }

    /// <summary>The skill of a weapon that is held up.</summary>
    SkillCast? FindHeldSkill(CharacterEntity toy)
    {
        var cast = match.Holding.HeldWeapon(toy) is { } weapon ? match.Skills.Find(weapon) : null;
        return cast is { Info.IsSkillDown: true } ? cast : null;
    }

    static AimActionEntity? AimOf(CharacterEntity toy) => toy.ActionHandler!.Find<AimActionEntity>();

    void StartHeldSkill(CharacterEntity toy, WeaponEntity weapon, Quaternion look)
    {
        var use = match.Holding.UseOf(weapon);
        if (use.LastsWhileHeld(toy)) use.Attack(toy, use.Skill(toy), look);
    }

    /// <summary>Ends what is held up. How long it was decides what follows.</summary>
    int ReleaseHeldSkill(CharacterEntity toy, WeaponEntity weapon, Quaternion look, bool isAimed, bool isCanceled)
    {
        if (SkillInfo.Find(match.Holding.UseOf(weapon).Skill(toy)) is not { } held) return 0;
        var seconds = 0f;
        if (FindHeldSkill(toy) is { Action: { } raised })
        {
            seconds = match.Scheduler.SecondsSince(raised.StartTime);
            match.Actions.Stop(toy, raised);
        }
        if (AimOf(toy) is { } aim) match.Actions.Stop(toy, aim);
        var next = ChargeSkillStep.GetChargedSkill(held, seconds);
        if (isCanceled || next < 1) return 0;
        return PressOrBuffer(toy, () => toy.Weapon == weapon.Id ? Strike(toy, weapon, next, look, isAimed) : 0);
    }

    /// <summary>Hits with what is in the hand; what can't hit is thrown.</summary>
    int Attack(CharacterEntity toy, Quaternion look, bool isAimed, Vector3? target = null)
    {
        if (match.Holding.HeldWeapon(toy) is not { } weapon) return Strike(toy, null, toy.CharacterInfo.DefSkillId, look, isAimed);
        var skill = match.Holding.UseOf(weapon).Skill(toy);
        return SkillStep.IsSupported(skill) ? Strike(toy, weapon, skill, look, isAimed, target) : ThrowNow(toy, look, isAimed);
    }

    int Strike(CharacterEntity toy, WeaponEntity? weapon, int skill, Quaternion look, bool isAimed, Vector3? target = null)
    {
        if (!isAimed) look = Space.LookAlong(AutoAimDirection(toy, skill, look));
        return weapon == null ? match.Skills.Start(toy, skill, look) : match.Holding.UseOf(weapon).Attack(toy, skill, look, target);
    }

    int ThrowNow(CharacterEntity toy, Quaternion look, bool isAimed)
    {
        if (!isAimed) look = Space.LookAlong(AutoAimDirection(toy, CombatStats.GetThrowSkillId(toy, match.Holding.HeldWeapon(toy)), look));
        return match.Holding.Throw(toy, look);
    }

    /// <summary>The way to the place that a press means which wasn't aimed.</summary>
    Vector3 AutoAimDirection(CharacterEntity toy, int skill, Quaternion look)
    {
        var ahead = Space.ToDirection(look);
        if (SkillInfo.Find(skill) is not { } info) return ahead;
        var movement = match.Movement;
        return Aims.GetAimVector(toy, info, movement.PredictedPos(toy), ahead, movement.PredictedPos(toy, CombatStats.GetMovingWindup(info, toy.PropDict)));
    }

    /// <summary>The direction to a place. Whoever stands on it looks where he has looked.</summary>
    Quaternion Towards(CharacterEntity toy, Vector3 place)
    {
        var way = (place - match.Movement.PredictedPos(toy)) with { Y = 0 };
        return way.Length() < 0.01f ? toy.Rot : Space.LookAlong(way);
    }
}
