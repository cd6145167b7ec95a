using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Chooses where a robot stands while it attacks a toy. Robots surround their target, and none hides another one.
/// </summary>
sealed class AttackPositions(Match match, MatchPlayer player)
{
    /// <summary>A robot that is closer to its enemy than this steps back to it, if its weapon reaches that far.</summary>
    const float BodyWidth = 1.1f;

    const int DirectionCount = 16;

    CharacterEntity Toy => player.Character!;

    /// <summary>
    /// Returns the nearest free position around an enemy. This is the robot's own position if it can stay there, and that of the enemy if
    /// there is no room.
    /// </summary>
    /// <param name="range">The largest distance from which the robot can attack.</param>
    public Vector3 Find(CharacterEntity enemy, float range)
    {
        var current = enemy.HorizontalOffsetTo(Toy);
        if (current.Length() <= range && !match.Robots.StandingToys.Exists(other => Spacing.MustMakeRoom(Toy, other))) return Toy.Pos;
        var distance = Math.Clamp(current.Length(), MathF.Min(BodyWidth, range), range);
        var yaw = Space.Yaw(current);
        for (var i = 0; i < DirectionCount; i++)
        {
            // Try directions farther and farther away from the current one, alternately on both sides.
            var turn = (i + 1) / 2 * (i % 2 == 0 ? 1 : -1) * 360f / DirectionCount;
            var direction = Space.ToDirection(Space.Rotation(0, yaw + turn, 0));
            if (IsFree(direction)) return enemy.Pos + direction * distance;
        }
        return enemy.Pos;

        bool IsFree(Vector3 direction)
        {
            var pos = enemy.Pos + direction * distance;
            return match.PathFinder.IsSafe(pos) && !match.Robots.StandingToys.Exists(IsNear)
                && match.Movement.Ground.Raycast(enemy.Pos, direction, distance, match.Game.NavMask) == null;

            bool IsNear(CharacterEntity other) => other != Toy && Spacing.ToScreen(other.Pos - pos).Length() < Spacing.Preferred;
        }
    }
}
