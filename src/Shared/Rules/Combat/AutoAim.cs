using System.Numerics;
using Base;

namespace Common;

/// <summary>
/// Whom a player means who presses a button and drags it nowhere: somebody near, and rather ahead of him than behind. The server strikes
/// there, and the client shows it before.
/// </summary>
/// <param name="ground">Its walls protect from what can't pass them; none for a match without a map.</param>
/// <param name="marked">
/// Whom the player has seen marked. He stays meant as long as he is in reach, however the others run: players let go a moment after they
/// have looked.
/// </param>
/// <param name="isPointing">He has just pressed a direction to choose somebody there, who may stand farther off than others.</param>
public readonly struct AutoAim(CollisionMap? ground, CharacterEntity? marked = null, bool isPointing = false)
{
    /// <summary>A throw means nobody farther off, or more degrees aside.</summary>
    const float ThrowRange = 7, MaxThrowAngle = 40;

    /// <summary>Eight directions point at all, so each at whoever stands so many degrees aside at most.</summary>
    const float MaxPointingAngle = 30;

    /// <summary>Who stands so much beyond the reach of a skill may come into it.</summary>
    const float RangeMargin = 0.5f;

    /// <summary>The way from a toy to the place at which a press is meant.</summary>
    /// <param name="from">Where the toy sees itself.</param>
    /// <param name="ahead">Where it runs, or else looks; of length 1.</param>
    /// <param name="start">From where it will strike: it may run on until then.</param>
    public Vector3 GetAimVector(CharacterEntity toy, SkillInfo skill, Vector3 from, Vector3 ahead, Vector3? start = null)
    {
        if (FindTarget(toy, skill, from, ahead) is { } enemy)
        {
            var way = (GetVisiblePosition(enemy) - (start ?? from)) with { Y = 0 };
            if (way.LengthSquared() > Const.Epsilon) return way;
        }
        // At nobody: as far ahead as the skill itself says.
        return ahead * (skill.NeedAim && skill.TargetPos != Vector3.Zero ? skill.TargetPos.Length() : 1);
    }

    /// <summary>The enemy who is meant, of those whom the toy's side sees and who can be hit.</summary>
    public CharacterEntity? FindTarget(CharacterEntity toy, SkillInfo skill, Vector3 from, Vector3 ahead) => skill switch
    {
        { AutoAim: false } => null,
        { SkillType: SkillType.Throw } => FindNearest(toy, skill, from, ahead, ThrowRange, MaxThrowAngle),
        { NeedAim: true } => FindNearest(toy, skill, from, ahead, CombatStats.GetAimRange(skill, toy).Most + RangeMargin, 180),
        _ => FindNearest(toy, skill, from, ahead, skill.MaxRange + RangeMargin, 180),
    };

    /// <param name="turn">How many degrees aside somebody may stand.</param>
    CharacterEntity? FindNearest(CharacterEntity toy, SkillInfo skill, Vector3 from, Vector3 ahead, float reach, float turn)
    {
        var yaw = Space.Yaw(ahead);
        var stopsAtWalls = CombatStats.StopsAtWalls(skill);
        CharacterEntity? nearest = null;
        var least = float.MaxValue;
        foreach (var entity in toy.Game!.EntityDict.Values)
        {
            if (entity is not CharacterEntity other || !CanTarget(toy, other, skill)) continue;
            var way = (GetVisiblePosition(other) - from) with { Y = 0 };
            var distance = way.Length();
            if (distance > reach) continue;

            // Who stands aside counts as if he stood farther off.
            var angle = MathF.Abs(Space.Turn(yaw, Space.Yaw(way)));
            var effort = distance * (1 + 2 * angle / 90);
            if (isPointing && angle > MaxPointingAngle) effort += reach * 5;
            if (other != marked && (angle > turn || effort >= least)) continue;
            if (stopsAtWalls && ground?.Raycast(from, Space.Normal(way), distance - CombatStats.GetBodyRadius(other), toy.Game.NavMask) != null) continue;
            if (other == marked) return other;
            (nearest, least) = (other, effort);
        }
        return nearest;
    }

    /// <summary>Whoever is carried is where his carrier is, and what is thrown flies over who lies flat: nobody means those.</summary>
    static bool CanTarget(CharacterEntity toy, CharacterEntity other, SkillInfo skill)
    {
        if (other.Faction == toy.Faction || !other.CanBeHit || !other.IsSeenBy(toy.Faction)) return false;
        if (other.IsRunning(MyActionType.Catched)) return false;
        return skill.SkillType != SkillType.Throw || !other.IsRunning(MyActionType.Flat);
    }

    /// <summary>Where somebody is seen.</summary>
    static Vector3 GetVisiblePosition(CharacterEntity toy) => toy.WorldObject?.Position ?? toy.Pos;
}
