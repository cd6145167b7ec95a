using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// What the buttons of a toy do now. People and robots press the same ones. Empty hands hit when the button is pressed, weapons when it is
/// released, for only then does a drag have a direction. A skill that lasts as long as its button begins with the press, and what follows from it
/// with the release: a bow shoots, a lid strikes.
/// </summary>
sealed class Buttons(Match match)
{
    /// <summary>A press that comes a moment too early is kept for so long, and done as soon as it can be.</summary>
    const float Patience = 0.25f;

    /// <summary>So long for the wish to have the other weapon.</summary>
    const float SwitchPatience = 1;

    Aims Aims => new(match.Movement.Ground);

    readonly Dictionary<CharacterEntity, (long Until, Func<int> Press)> kept = [];

    /// <summary>Whose button is down for a weapon that is held up: after stars it goes up again by itself.</summary>
    readonly Dictionary<CharacterEntity, WeaponEntity> down = [];
    readonly HashSet<CharacterEntity> done = [];

    // ---- attack

    /// <param name="isAimed">Whether the direction is the player's wish. Otherwise the toy turns to the nearest enemy in reach.</param>
    public int AttackDown(CharacterEntity toy, Quaternion look, bool isAimed = false)
    {
        if (match.Hands.WeaponOf(toy) is { } weapon)
        {
            if (!match.Hands.UseOf(weapon).IsHeld(toy)) return 0;
            down[toy] = weapon;
            Raise(toy, weapon, look);
            return 0;
        }
        // A weapon that he runs over while he strikes doesn't swing by itself.
        done.Add(toy);
        return Press(toy, () => Attack(toy, look, isAimed));
    }

    public int AttackUp(CharacterEntity toy, Quaternion look, bool isAimed = false, bool isCanceled = false)
    {
        if (down.Remove(toy, out var weapon) && toy.Weapon == weapon.Id) return LetGo(toy, weapon, look, isAimed, isCanceled);
        if (done.Remove(toy) || isCanceled || match.Hands.WeaponOf(toy) is not { } own) return 0;
        // He has let go before he saw that he aims.
        if (AimOf(toy) != null) return LetGo(toy, own, look, isAimed, isCanceled);
        // What is held begins with a press. He may have stopped aiming since.
        return match.Hands.UseOf(own).IsHeld(toy) ? 0 : Press(toy, () => Attack(toy, look, isAimed));
    }

    /// <summary>A weapon whose blow is aimed at a place strikes there.</summary>
    public int AttackAimUp(CharacterEntity toy, Vector3 target) => match.Hands.WeaponOf(toy) is not { } weapon ? ErrCode.WEAPON_NOT_EXIST
        : Press(toy, () => toy.Weapon == weapon.Id ? Attack(toy, Towards(toy, target, toy.Rot), true, target) : 0);

    /// <summary>Shoots where a weapon is aimed, which ends the aiming.</summary>
    public int AimUp(CharacterEntity toy, Vector3 target)
    {
        if (AimOf(toy) is not { } aim || match.Hands.WeaponOf(toy) is not WeaponAimEntity weapon) return ErrCode.ACTION_NOT_EXIST;
        var code = match.Casts.Start(toy, weapon.AimInfo.AimSkillId, Towards(toy, target, toy.Rot), target, weapon);
        if (code == 0) match.Actions.Stop(toy, aim);
        return code;
    }

    public int AimExit(CharacterEntity toy)
    {
        if (AimOf(toy) is not { } aim) return ErrCode.ACTION_NOT_EXIST;
        match.Actions.Stop(toy, aim);
        return 0;
    }

    // ---- the other buttons

    public int Throw(CharacterEntity toy, Quaternion look, bool isAimed = false) => Press(toy, () => Lowered(toy, () => ThrowNow(toy, look, isAimed)));

    /// <param name="index">Its place in the toy's list: the trick, the dodge.</param>
    /// <param name="target">The place that was aimed at.</param>
    /// <param name="isAimed">Whether the direction is the player's wish.</param>
    public int Skill(CharacterEntity toy, int index, Quaternion look, Vector3? target = null, bool isAimed = false) =>
        toy.CharacterInfo.SkillList.ElementAtOrDefault(index) is > 0 and var skill
            ? Press(toy, () => Lowered(toy, () => target == null && !isAimed ? AtWhomHeMeans(toy, skill, look) : match.Casts.Start(toy, skill, look, target)))
            : ErrCode.CHARACTER_SKILL_NOT_EXISTS;

    /// <summary>Uses a skill that wasn't aimed.</summary>
    public int AtWhomHeMeans(CharacterEntity toy, int skill, Quaternion look)
    {
        var (from, ahead) = (match.Movement.SeenBy(toy), Space.Rotate(look, Space.Forward));
        return match.Casts.Start(toy, skill, Space.Look(Meant(toy, skill, look)),
            GameEntityManager.Instance.GetEntityInfo(skill) is SkillInfo { NeedAim: true } info ? from + Aims.Way(toy, info, from, ahead) : null);
    }

    /// <summary>Tells a player that his toy is now angry enough for its trick.</summary>
    public void TellReady(CharacterEntity toy, int before, int now)
    {
        if (toy.CharacterInfo.SkillList.FirstOrDefault() is var trick && GameEntityManager.Instance.GetEntityInfo(trick) is SkillInfo { CostAnger: var cost }
            && before < cost && now >= cost && match.Seats.Of(toy) is { } player) match.Tell(player, MsgType.GAME_SKILL_READY, new SkillReadyMsg { EntityId = toy.Id });
    }

    public int Switch(CharacterEntity toy) => Press(toy, () => Lowered(toy, () => match.Hands.Switch(toy)), SwitchPatience);

    /// <summary>Does what was pressed too early, and raises again what stars have lowered.</summary>
    public void Step()
    {
        foreach (var (toy, press) in kept.ToList())
            if (match.Agenda.Now > press.Until || !match.Game.HasEntity(toy.Id) || press.Press() == 0) kept.Remove(toy);
        foreach (var (toy, weapon) in down.ToList())
            if (toy.Weapon != weapon.Id || AimOf(toy) != null) down.Remove(toy);
            else if (match.Casts.Find(weapon) == null) Raise(toy, weapon, toy.Rot);
    }

    int Press(CharacterEntity toy, Func<int> press, float patience = Patience)
    {
        kept.Remove(toy);
        var code = press();
        if (code is not (ErrCode.ACTION_DISCARD or ErrCode.SKILL_CD)) return code;
        kept[toy] = (match.Agenda.Now + Deeds.Milliseconds(patience), press);
        return 0;
    }

    /// <summary>What is held up gives way to everything else.</summary>
    int Lowered(CharacterEntity toy, Func<int> press)
    {
        var code = press();
        if (code is not (ErrCode.ACTION_DISCARD or ErrCode.SKILL_CD) || HeldBy(toy) is not { Action: { } raised }) return code;
        match.Actions.Stop(toy, raised);
        return press();
    }

    Cast? HeldBy(CharacterEntity toy) => match.Hands.WeaponOf(toy) is { } weapon && match.Casts.Find(weapon) is { Info.IsSkillDown: true } cast ? cast : null;

    static ActionEntity? AimOf(CharacterEntity toy) => toy.ActionHandler!.Actions.Find(action => action is AimActionEntity);

    void Raise(CharacterEntity toy, WeaponEntity weapon, Quaternion look)
    {
        var use = match.Hands.UseOf(weapon);
        if (use.IsHeld(toy)) use.Attack(toy, use.Skill(toy), look);
    }

    /// <summary>Ends what is held up. How long it was decides what follows.</summary>
    int LetGo(CharacterEntity toy, WeaponEntity weapon, Quaternion look, bool isAimed, bool isCanceled)
    {
        if (GameEntityManager.Instance.GetEntityInfo(match.Hands.UseOf(weapon).Skill(toy)) is not SkillInfo held) return 0;
        var (seconds, cast) = (0f, HeldBy(toy));
        if (cast is { Action: { } raised })
        {
            seconds = TimeManager.Instance.CalcTimeElapsed(raised.StartTime);
            match.Actions.Stop(toy, raised);
        }
        if (AimOf(toy) is { } aim) match.Actions.Stop(toy, aim);
        var next = ChargeSkillStep.SkillAfter(held, seconds);
        return isCanceled || next < 1 ? 0 : Press(toy, () => toy.Weapon == weapon.Id ? Strike(toy, weapon, next, look, isAimed) : 0);
    }

    /// <summary>Hits with what is in the hand; what can't hit is thrown.</summary>
    int Attack(CharacterEntity toy, Quaternion look, bool isAimed, Vector3? target = null)
    {
        var weapon = match.Hands.WeaponOf(toy);
        var skill = weapon == null ? toy.CharacterInfo.DefSkillId : match.Hands.UseOf(weapon).Skill(toy);
        return weapon != null && !SkillStep.Knows(skill) ? ThrowNow(toy, look, isAimed) : Strike(toy, weapon, skill, look, isAimed, target);
    }

    int Strike(CharacterEntity toy, WeaponEntity? weapon, int skill, Quaternion look, bool isAimed, Vector3? target = null)
    {
        if (!isAimed) look = Space.Look(Meant(toy, skill, look));
        return weapon == null ? match.Casts.Start(toy, skill, look) : match.Hands.UseOf(weapon).Attack(toy, skill, look, target);
    }

    int ThrowNow(CharacterEntity toy, Quaternion look, bool isAimed) =>
        match.Hands.Throw(toy, isAimed ? look : Space.Look(Meant(toy, Reach.ThrowSkill(toy, match.Hands.WeaponOf(toy)), look)));

    /// <summary>The way to the place that a press means which wasn't aimed.</summary>
    Vector3 Meant(CharacterEntity toy, int skill, Quaternion look)
    {
        var (ahead, movement) = (Space.Rotate(look, Space.Forward), match.Movement);
        return GameEntityManager.Instance.GetEntityInfo(skill) is not SkillInfo info ? ahead
            : Aims.Way(toy, info, movement.SeenBy(toy), ahead, movement.SeenBy(toy, Reach.RunsOn(info, toy.PropDict)));
    }

    Quaternion Towards(CharacterEntity toy, Vector3 place, Quaternion otherwise) =>
        (place - match.Movement.SeenBy(toy)) with { Y = 0 } is var way && way.Length() < 0.01f ? otherwise : Space.Look(way);
}
