using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Handles a toy's action buttons, for players and robots alike. Bare hands attack when the button is pressed; weapons attack on release,
/// because only then is the direction of a drag known. Hold-to-use skills start on press and end on release, which may trigger another
/// skill: a bow shoots, a lid strikes.
/// </summary>
sealed class Buttons(Match match)
{
    /// <summary>
    /// How long a player's press that came too early is retried. This is longer than dodges, throws and most attacks, so that quick presses
    /// aren't lost. It also applies during cooldowns: otherwise a press after the end of an attack would be lost, although an earlier one
    /// would have counted.
    /// </summary>
    const float InputBufferSeconds = 0.45f;

    /// <summary>The same for robots, which press at the right time.</summary>
    const float RobotInputBufferSeconds = 0.25f;

    /// <summary>How long a weapon switch is retried; longer than the slowest attack.</summary>
    const float SwitchBufferSeconds = 2;

    readonly Dictionary<CharacterEntity, (long Until, Func<int> Press)> bufferedPresses = [];

    /// <summary>Toys that are waiting to switch weapons, with the time when they give up. They can attack in the meantime.</summary>
    readonly Dictionary<CharacterEntity, long> pendingSwitches = [];

    /// <summary>Hold-to-use weapons whose button is down, by holder. Their use resumes after a stun.</summary>
    readonly Dictionary<CharacterEntity, WeaponEntity> pressedWeapons = [];
    readonly HashSet<CharacterEntity> attackedOnPress = [];

    // ---- attack

    /// <param name="isAimed">Whether the player chose the direction. Otherwise the toy turns to the nearest enemy in range.</param>
    public int AttackDown(CharacterEntity toy, Quaternion rot, bool isAimed = false)
    {
        pressedWeapons.Remove(toy);
        if (match.Holding.GetHeldWeapon(toy) is { } weapon)
        {
            if (!match.Holding.GetUse(weapon).LastsWhileHeld(toy)) return 0;
            pressedWeapons[toy] = weapon;
            StartHeldSkill(toy, weapon, rot);
            return 0;
        }
        attackedOnPress.Add(toy);
        return PressAttack(toy, rot, isAimed);
    }

    public int AttackUp(CharacterEntity toy, Quaternion rot, bool isAimed = false, bool isCancelled = false)
    {
        // After a weapon switch, releasing the button must not attack with the new weapon.
        if (pressedWeapons.Remove(toy, out var weapon))
            return toy.Weapon == weapon.Id ? ReleaseHeldSkill(toy, weapon, rot, isAimed, isCancelled) : 0;
        var hasAttacked = attackedOnPress.Remove(toy);
        if (hasAttacked || isCancelled) return 0;
        // The weapon held at the press has been thrown since, so this attack is bare-handed.
        if (match.Holding.GetHeldWeapon(toy) is not { } held) return PressAttack(toy, rot, isAimed);
        // The button was released before the client learned that the toy is aiming, so end the aiming here.
        if (FindAimAction(toy) != null) return ReleaseHeldSkill(toy, held, rot, isAimed, isCancelled);
        // The skill of a hold-to-use weapon starts on press, so a release after the toy has stopped aiming does nothing.
        return match.Holding.GetUse(held).LastsWhileHeld(toy) ? 0 : PressAttack(toy, rot, isAimed);
    }

    /// <summary>Releases all buttons of a toy, because its player has lost the connection or somebody else takes over.</summary>
    public void ReleaseAll(CharacterEntity toy)
    {
        AttackUp(toy, toy.Rot, isCancelled: true);
        AimExit(toy);
    }

    /// <summary>Attacks now or as soon as possible, but not with a weapon that the toy has picked up in the meantime.</summary>
    int PressAttack(CharacterEntity toy, Quaternion rot, bool isAimed)
    {
        var hasSameWeapon = CreateSameWeaponCheck(toy);
        return PressOrBuffer(toy, () => toy.Weapon < 1 || hasSameWeapon() ? TapAttack(toy, rot, isAimed) : 0);
    }

    /// <summary>
    /// Attacks for a press that may already be over. If the toy has switched to a hold-to-use weapon since, the press counts as a tap,
    /// because nothing would end the weapon's skill.
    /// </summary>
    int TapAttack(CharacterEntity toy, Quaternion rot, bool isAimed)
    {
        if (match.Holding.GetHeldWeapon(toy) is not { } weapon) return Attack(toy, rot, isAimed);
        var use = match.Holding.GetUse(weapon);
        if (!use.LastsWhileHeld(toy)) return Attack(toy, rot, isAimed);
        var nextSkill = ChargeSkillStep.GetChargedSkill(SkillInfo.Find(use.GetSkillId(toy))!, 0);
        return nextSkill < 1 ? 0 : Strike(toy, weapon, nextSkill, rot, isAimed);
    }

    /// <summary>Attacks a target position, for weapons that need one.</summary>
    /// <param name="target">Null if the player didn't aim.</param>
    public int AttackAimUp(CharacterEntity toy, Vector3? target)
    {
        if (match.Holding.GetHeldWeapon(toy) is not { } weapon) return ErrCode.WEAPON_NOT_EXIST;
        return PressOrBuffer(toy, () =>
        {
            if (toy.Weapon != weapon.Id) return 0;
            return target is { } pos ? Attack(toy, GetRotationTo(toy, pos), isAimed: true, pos) : Attack(toy, toy.Rot, isAimed: false);
        });
    }

    /// <summary>Fires an aimed weapon at a position and stops aiming.</summary>
    public int AimUp(CharacterEntity toy, Vector3 target)
    {
        if (FindAimAction(toy) is not { } aim || match.Holding.GetHeldWeapon(toy) is not WeaponAimEntity weapon)
            return ErrCode.ACTION_NOT_EXIST;
        var code = match.Skills.Start(toy, weapon.AimInfo.AimSkillId, GetRotationTo(toy, target), target, weapon);
        // Even if the toy can't shoot, for example because it is flattened, releasing the button ends the aiming.
        match.Actions.Stop(toy, aim);
        return code;
    }

    public int AimExit(CharacterEntity toy)
    {
        if (FindAimAction(toy) is not { } aim) return ErrCode.ACTION_NOT_EXIST;
        match.Actions.Stop(toy, aim);
        return 0;
    }

    // ---- the other buttons

    /// <summary>
    /// Throws what the toy holds, or dives for a weapon. Pressing twice neither dives after the thrown weapon nor throws the one just
    /// picked up. While the toy aims a long-range weapon, the button only ends the aiming.
    /// </summary>
    public int Throw(CharacterEntity toy, Quaternion rot, bool isAimed = false)
    {
        if (FindAimAction(toy) != null) return AimExit(toy);
        if (toy.IsRunning(MyActionType.Throw) || toy.IsRunning(MyActionType.PickSkill)) return 0;
        var wasEmpty = toy.Weapon < 1;
        var hasSameWeapon = CreateSameWeaponCheck(toy);
        return PressOrBuffer(toy, () => hasSameWeapon() && wasEmpty == (toy.Weapon < 1)
            ? PressInterruptingHold(toy, () => ThrowNow(toy, rot, isAimed))
            : 0);
    }

    /// <summary>Returns a function that checks whether the toy still holds the same weapon, or has switched to its spare one.</summary>
    static Func<bool> CreateSameWeaponCheck(CharacterEntity toy)
    {
        var (held, spare) = (toy.Weapon, toy.SpareWeapon);
        return () => toy.Weapon == held || toy.Weapon > 0 && toy.Weapon == spare;
    }

    /// <param name="index">Index in the toy's list of skills: 0 for the trick, 1 for the dodge.</param>
    /// <param name="target">The position aimed at, if any.</param>
    /// <param name="isAimed">Whether the player chose the direction.</param>
    public int Skill(CharacterEntity toy, int index, Quaternion rot, Vector3? target = null, bool isAimed = false)
    {
        var skill = toy.CharacterInfo.SkillList.ElementAtOrDefault(index);
        if (skill < 1) return ErrCode.CHARACTER_SKILL_NOT_EXISTS;
        return PressOrBuffer(toy, () => PressInterruptingHold(toy, Use));

        int Use() => isAimed || target != null ? match.Skills.Start(toy, skill, rot, target) : StartAutoAimed(toy, skill, rot);
    }

    /// <summary>Starts a skill that the player didn't aim, at the target that auto-aim finds.</summary>
    public int StartAutoAimed(CharacterEntity toy, int skill, Quaternion rot)
    {
        var (aimRot, target) = AimAutomatically(toy, skill, rot);
        return match.Skills.Start(toy, skill, aimRot, target);
    }

    /// <summary>Notifies a player when their toy has become angry enough for its trick.</summary>
    public void SendSkillReady(CharacterEntity toy, int oldAnger, int newAnger)
    {
        if (SkillInfo.Find(toy.CharacterInfo.SkillList.FirstOrDefault()) is not { } trick) return;
        if (oldAnger >= trick.CostAnger || newAnger < trick.CostAnger) return;
        if (match.Seats.FindPlayer(toy) is { } player)
            match.Send(player, MsgType.GAME_SKILL_READY, new SkillReadyMsg { EntityId = toy.Id });
    }

    public int Switch(CharacterEntity toy)
    {
        pendingSwitches.Remove(toy);
        var code = SwitchNow(toy);
        if (!IsTooEarly(code)) return code;
        pendingSwitches[toy] = match.Scheduler.TimeAfter(SwitchBufferSeconds);
        return 0;
    }

    int SwitchNow(CharacterEntity toy) => PressInterruptingHold(toy, () => match.Holding.Switch(toy));

    void SwitchIfWanted(CharacterEntity toy)
    {
        if (!pendingSwitches.TryGetValue(toy, out var until)) return;
        var hasExpired = match.Scheduler.Now > until || !match.Game.HasEntity(toy.Id);
        if (hasExpired || SwitchNow(toy) == 0) pendingSwitches.Remove(toy);
    }

    /// <summary>Retries presses that came too early, and resumes hold-to-use skills after a stun.</summary>
    public void Step()
    {
        foreach (var toy in pendingSwitches.Keys.ToList()) SwitchIfWanted(toy);
        foreach (var (toy, press) in bufferedPresses.ToList())
        {
            var hasExpired = match.Scheduler.Now > press.Until || !match.Game.HasEntity(toy.Id);
            if (hasExpired || press.Press() == 0) bufferedPresses.Remove(toy);
        }
        foreach (var (toy, weapon) in pressedWeapons.ToList())
            if (FindAimAction(toy) != null) pressedWeapons.Remove(toy);
            else if (toy.Weapon == weapon.Id && match.Skills.Find(weapon) == null) StartHeldSkill(toy, weapon, toy.Rot);
    }

    int PressOrBuffer(CharacterEntity toy, Func<int> press)
    {
        bufferedPresses.Remove(toy);
        // A player who has asked for the other weapon wants to use that one, so switch first if possible.
        SwitchIfWanted(toy);
        var code = press();
        if (!IsTooEarly(code)) return code;
        var isPlayer = match.Seats.FindPlayer(toy) is { IsRobot: false };
        bufferedPresses[toy] = (match.Scheduler.TimeAfter(isPlayer ? InputBufferSeconds : RobotInputBufferSeconds), press);
        return 0;
    }

    static bool IsTooEarly(int code) => code is ErrCode.ACTION_DISCARD or ErrCode.SKILL_CD;

    /// <summary>Runs a press. If it fails while a hold-to-use skill is running, ends that skill and tries again.</summary>
    int PressInterruptingHold(CharacterEntity toy, Func<int> press)
    {
        var code = press();
        if (!IsTooEarly(code) || FindHeldSkill(toy) is not { Action: { } holdAction }) return code;
        match.Actions.Stop(toy, holdAction);
        return press();
    }

    /// <summary>Returns the running hold-to-use skill of the held weapon, or null.</summary>
    SkillCast? FindHeldSkill(CharacterEntity toy)
    {
        var cast = match.Holding.GetHeldWeapon(toy) is { } weapon ? match.Skills.Find(weapon) : null;
        return cast is { Info.IsSkillDown: true } ? cast : null;
    }

    static AimActionEntity? FindAimAction(CharacterEntity toy) => toy.ActionHandler!.Find<AimActionEntity>();

    void StartHeldSkill(CharacterEntity toy, WeaponEntity weapon, Quaternion rot)
    {
        var use = match.Holding.GetUse(weapon);
        if (use.LastsWhileHeld(toy)) use.Attack(toy, use.GetSkillId(toy), rot);
    }

    /// <summary>Ends a hold-to-use skill. How long it was held decides which skill follows.</summary>
    int ReleaseHeldSkill(CharacterEntity toy, WeaponEntity weapon, Quaternion rot, bool isAimed, bool isCancelled)
    {
        if (SkillInfo.Find(match.Holding.GetUse(weapon).GetSkillId(toy)) is not { } heldSkill) return 0;
        var seconds = 0f;
        if (FindHeldSkill(toy) is { Action: { } holdAction })
        {
            seconds = match.Scheduler.SecondsSince(holdAction.StartTime);
            match.Actions.Stop(toy, holdAction);
        }
        if (FindAimAction(toy) is { } aim) match.Actions.Stop(toy, aim);
        var nextSkill = ChargeSkillStep.GetChargedSkill(heldSkill, seconds);
        if (isCancelled || nextSkill < 1) return 0;
        return PressOrBuffer(toy, () => toy.Weapon == weapon.Id ? Strike(toy, weapon, nextSkill, rot, isAimed) : 0);
    }

    /// <summary>Attacks with the held weapon or bare hands. A weapon without an attack is thrown.</summary>
    int Attack(CharacterEntity toy, Quaternion rot, bool isAimed, Vector3? target = null)
    {
        if (match.Holding.GetHeldWeapon(toy) is not { } weapon) return Strike(toy, null, toy.CharacterInfo.DefSkillId, rot, isAimed);
        var skill = match.Holding.GetUse(weapon).GetSkillId(toy);
        return SkillStep.IsSupported(skill) ? Strike(toy, weapon, skill, rot, isAimed, target) : ThrowNow(toy, rot, isAimed);
    }

    int Strike(CharacterEntity toy, WeaponEntity? weapon, int skill, Quaternion rot, bool isAimed, Vector3? target = null)
    {
        if (!isAimed) (rot, target) = AimAutomatically(toy, skill, rot);
        return weapon == null ? match.Skills.Start(toy, skill, rot) : match.Holding.GetUse(weapon).Attack(toy, skill, rot, target);
    }

    int ThrowNow(CharacterEntity toy, Quaternion rot, bool isAimed)
    {
        if (!isAimed) (rot, _) = AimAutomatically(toy, CombatStats.GetThrowSkillId(toy, match.Holding.GetHeldWeapon(toy)), rot);
        return match.Holding.Throw(toy, rot);
    }

    /// <summary>Aims a skill at the target that auto-aim finds, or straight ahead if there is none.</summary>
    /// <returns>The target is null for skills that only need a direction.</returns>
    (Quaternion Rot, Vector3? Target) AimAutomatically(CharacterEntity toy, int skill, Quaternion rot)
    {
        if (SkillInfo.Find(skill) is not { } info) return (rot, null);
        var (autoAim, ahead) = (new AutoAim(match.Movement.Ground), Space.ToDirection(rot));
        var from = match.Movement.GetPredictedPos(toy);
        var start = match.Movement.GetPredictedPos(toy, CombatStats.GetMovingWindup(info, toy.PropDict));
        var aimRot = Space.LookAlong(autoAim.GetAimVector(toy, info, from, ahead, start));
        return (aimRot, info.NeedAim ? from + autoAim.GetAimVector(toy, info, from, ahead) : null);
    }

    /// <summary>Returns the rotation towards a position. A toy that stands on it keeps its rotation.</summary>
    Quaternion GetRotationTo(CharacterEntity toy, Vector3 pos)
    {
        var offset = (pos - match.Movement.GetPredictedPos(toy)) with { Y = 0 };
        return offset.Length() < 0.01f ? toy.Rot : Space.LookAlong(offset);
    }
}
