using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Chooses where a robot stands while it attacks a toy. Robots surround their target at a body's width from each other, so that players can
/// see who is hitting whom.
/// </summary>
sealed class AttackPositions(Match match, MatchPlayer player)
{
    /// <summary>
    /// Distance at which two toys with their weapons don't cover each other. They only block each other when they are much closer.
    /// </summary>
    const float BodyWidth = 1.1f;

    /// <summary>
    /// A robot that has arrived only makes room if another toy is closer than this. Otherwise it would never stand still.
    /// </summary>
    const float MinSpacing = 0.9f;

    /// <summary>
    /// All players look in the same direction, from above. A toy that stands this close in front of another one hides it, so robots prefer to
    /// attack from the side.
    /// </summary>
    const float HidingWidth = 0.55f, HidingDepth = 0.95f;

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
        if (current.Length() <= range && !match.Robots.StandingToys.Exists(MustMakeRoomFor)) return Toy.Pos;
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
            var offset = Vector3.Abs(pos - enemy.Pos);
            if (offset.X < HidingWidth && offset.Z < HidingDepth) return false;
            return match.PathFinder.IsSafe(pos) && !match.Robots.StandingToys.Exists(IsNear)
                && match.Movement.Ground.Raycast(enemy.Pos, direction, distance, match.Game.NavMask) == null;

            bool IsNear(CharacterEntity other) => other != Toy && other != enemy && Vector3.Distance(other.Pos, pos) < BodyWidth;
        }
    }

    /// <summary>
    /// Whether the robot must move away from another toy. Of two robots that attack side by side, only the one with the higher ID does.
    /// </summary>
    bool MustMakeRoomFor(CharacterEntity other) =>
        other != Toy && other.DistanceTo(Toy) < MinSpacing && (!other.IsAI || other.Id < Toy.Id);
}
