using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// What the buttons of a toy do now. People and robots press the same ones. Empty hands hit when the button is pressed, weapons when it is
/// released, for only then does a drag have a direction. A skill that lasts as long as its button begins with the press.
/// </summary>
sealed class Buttons(Match match)
{
    /// <summary>A press that comes a moment too early is kept for so long, and done as soon as it can be.</summary>
    const float Patience = 0.25f;

    /// <summary>A throw that wasn't aimed turns by so many degrees towards an enemy.</summary>
    const float ThrowTurn = 40;

    readonly Dictionary<CharacterEntity, (long Until, Func<int> Press)> kept = [];
    readonly Dictionary<CharacterEntity, ActionEntity> held = [];
    readonly HashSet<CharacterEntity> done = [];

    /// <param name="isAimed">Whether the direction is the player's wish. Otherwise the toy turns to the nearest enemy in reach.</param>
    public int AttackDown(CharacterEntity toy, Quaternion look, bool isAimed = false)
    {
        var weapon = match.Hands.WeaponOf(toy);
        if (weapon != null && !weapon.IsContinuedCast()) return 0;
        // A weapon that he runs over while he strikes doesn't swing by itself.
        done.Add(toy);
        return Press(toy, () =>
        {
            var code = Attack(toy, look, isAimed);
            if (code == 0 && weapon != null && match.Casts.Find(weapon)?.Action is { } lasting) held[toy] = lasting;
            return code;
        });
    }

    public int AttackUp(CharacterEntity toy, Quaternion look, bool isAimed = false, bool isCanceled = false)
    {
        if (held.Remove(toy, out var lasting)) match.Actions.Stop(toy, lasting);
        if (done.Remove(toy) || isCanceled || toy.Weapon < 1) return 0;
        return Press(toy, () => Attack(toy, look, isAimed));
    }

    public int Throw(CharacterEntity toy, Quaternion look, bool isAimed = false) =>
        Press(toy, () => match.Hands.Throw(toy, isAimed || toy.Weapon < 1 ? look : Towards(toy, look, 7, ThrowTurn)));

    /// <param name="index">Its place in the toy's list: the trick, the dodge.</param>
    /// <param name="target">The place that was aimed at.</param>
    public int Skill(CharacterEntity toy, int index, Quaternion look, Vector3? target = null) =>
        toy.CharacterInfo.SkillList.ElementAtOrDefault(index) is > 0 and var skill ? Press(toy, () => match.Casts.Start(toy, skill, look, target)) : ErrCode.CHARACTER_SKILL_NOT_EXISTS;

    /// <summary>Does what was pressed too early.</summary>
    public void Step()
    {
        foreach (var (toy, press) in kept.ToList())
            if (match.Agenda.Now > press.Until || !match.Game.HasEntity(toy.Id) || press.Press() == 0) kept.Remove(toy);
    }

    int Press(CharacterEntity toy, Func<int> press)
    {
        kept.Remove(toy);
        var code = press();
        if (code is not (ErrCode.ACTION_DISCARD or ErrCode.SKILL_CD)) return code;
        kept[toy] = (match.Agenda.Now + Deeds.Milliseconds(Patience), press);
        return 0;
    }

    /// <summary>Hits with what is in the hand; what can't hit is thrown.</summary>
    int Attack(CharacterEntity toy, Quaternion look, bool isAimed)
    {
        var weapon = match.Hands.WeaponOf(toy);
        var skill = weapon?.GetSkillId() ?? toy.CharacterInfo.DefSkillId;
        if (weapon != null && !SkillStep.Knows(skill)) return match.Hands.Throw(toy, isAimed ? look : Towards(toy, look, 7, ThrowTurn));
        if (!isAimed && GameEntityManager.Instance.GetEntityInfo(skill) is SkillInfo { AutoAim: true } info) look = Towards(toy, look, info.MaxRange + 0.5f, 180);
        return match.Casts.Start(toy, skill, look, weapon: weapon);
    }

    /// <summary>The direction of the nearest enemy who isn't too far off or too much aside, else the given one.</summary>
    Quaternion Towards(CharacterEntity toy, Quaternion look, float distance, float turn)
    {
        var (from, yaw) = (match.Movement.SeenBy(toy), Space.Yaw(Space.Rotate(look, Space.Forward)));
        var enemy = match.Game.EntityDict.Values.OfType<CharacterEntity>()
            .Where(other => other.Faction != toy.Faction && match.Hits.IsInReach(other) && other.IsSeenBy(toy.Faction) && Vector3.Distance(from, other.Pos) < distance
                && MathF.Abs(Space.Turn(yaw, Space.Yaw(other.Pos - from))) <= turn)
            .MinBy(other => Vector3.Distance(from, other.Pos));
        return enemy == null ? look : Space.Look((enemy.Pos - from) with { Y = 0 });
    }
}
