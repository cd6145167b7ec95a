using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Selects a target when a player presses an attack button without dragging it to aim: an enemy nearby, preferably one in front of the toy.
/// </summary>
/// <param name="ground">Its walls protect enemies from skills that can't pass them.</param>
readonly struct AutoAim(CollisionMap ground)
{
    /// <summary>A throw only targets enemies within this distance, and at most this many degrees to the side.</summary>
    const float ThrowRange = 7, MaxThrowAngle = 40;

    /// <summary>Enemies this far outside a skill's range are also targeted, because they may come into range.</summary>
    const float RangeMargin = 0.5f;

    /// <summary>Returns the vector from a toy to the point that it attacks when the player doesn't aim.</summary>
    /// <param name="from">The toy's position as its own player sees it.</param>
    /// <param name="ahead">The direction in which the toy runs or, if it stands still, faces. Its length is 1.</param>
    /// <param name="start">Where the toy will be when the attack starts, because it may keep running until then.</param>
    public Vector3 GetAimVector(CharacterEntity toy, SkillInfo skill, Vector3 from, Vector3 ahead, Vector3? start = null)
    {
        if (FindTarget(toy, skill, from, ahead) is { } enemy)
        {
            var offset = (enemy.Pos - (start ?? from)) with { Y = 0 };
            if (offset.LengthSquared() > Const.Epsilon) return offset;
        }
        // Without a target, aim straight ahead, as far as the skill specifies.
        return ahead * (skill.NeedAim && skill.TargetPos != Vector3.Zero ? skill.TargetPos.Length() : 1);
    }

    /// <summary>Returns the enemy to attack, or null if there is none that the toy's side can see and hit.</summary>
    CharacterEntity? FindTarget(CharacterEntity toy, SkillInfo skill, Vector3 from, Vector3 ahead) => skill switch
    {
        { AutoAim: false } => null,
        { SkillType: SkillType.Throw } => FindNearest(toy, skill, from, ahead, ThrowRange, MaxThrowAngle),
        { NeedAim: true } => FindNearest(toy, skill, from, ahead, CombatStats.GetAimRange(skill, toy).Most + RangeMargin, 180),
        _ => FindNearest(toy, skill, from, ahead, skill.MaxRange + RangeMargin, 180),
    };

    /// <param name="maxAngle">How far to the side of <paramref name="ahead"/> a target may be, in degrees.</param>
    CharacterEntity? FindNearest(CharacterEntity toy, SkillInfo skill, Vector3 from, Vector3 ahead, float range, float maxAngle)
    {
        var yaw = Space.Yaw(ahead);
        var stopsAtWalls = CombatStats.StopsAtWalls(skill);
        CharacterEntity? nearest = null;
        var lowestCost = float.MaxValue;
        foreach (var entity in toy.Game!.EntityDict.Values)
        {
            if (entity is not CharacterEntity other || !CanTarget(toy, other, skill)) continue;
            var offset = (other.Pos - from) with { Y = 0 };
            var distance = offset.Length();
            if (distance > range) continue;

            // Enemies to the side count as farther away than enemies ahead.
            var angle = MathF.Abs(Space.DeltaAngle(yaw, Space.Yaw(offset)));
            var cost = distance * (1 + 2 * angle / 90);
            if (angle > maxAngle || cost >= lowestCost) continue;
            var distanceToBody = distance - CombatStats.GetBodyRadius(other);
            if (stopsAtWalls && ground.Raycast(from, Space.NormalizeOrZero(offset), distanceToBody, toy.Game.NavMask) != null) continue;
            (nearest, lowestCost) = (other, cost);
        }
        return nearest;
    }

    /// <summary>
    /// Whether an enemy can be targeted. Carried toys can't, because they are where their carrier is. Throws can't target toys that lie
    /// flat, because they fly over them.
    /// </summary>
    static bool CanTarget(CharacterEntity toy, CharacterEntity other, SkillInfo skill)
    {
        if (other.Faction == toy.Faction || !other.CanBeHit || !other.IsSeenBy(toy.Faction)) return false;
        if (other.IsRunning(MyActionType.Catched)) return false;
        return skill.SkillType != SkillType.Throw || !other.IsRunning(MyActionType.Flat);
    }
}
