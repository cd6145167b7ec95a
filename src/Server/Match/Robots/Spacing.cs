using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// How much room robots leave between toys on the screen. If toys covered each other, players couldn't see who is hitting whom.
/// </summary>
static class Spacing
{
    /// <summary>The distance that robots keep when they choose a position or pass others, in cells on the screen.</summary>
    public const float Preferred = 0.8f;

    /// <summary>Below this distance, a robot that stands makes room. It is shorter, or robots would never stand still.</summary>
    const float Min = 0.65f;

    /// <summary>
    /// Converts an offset between two toys to the screen, in cells. All players look in the same direction, from above, so toys cover each
    /// other at a greater distance if one stands behind the other.
    /// </summary>
    public static Vector2 ToScreen(Vector3 offset) => new(offset.X, offset.Z * 0.6f);

    /// <summary>
    /// Whether a robot that stands must make room for another toy. It lets running toys pass, and of two robots that stand side by side, only
    /// the one with the higher ID moves.
    /// </summary>
    public static bool MustMakeRoom(CharacterEntity robot, CharacterEntity other) =>
        other != robot && ToScreen(other.HorizontalOffsetTo(robot)).Length() < Min
        && !other.IsRunning(MyActionType.Move) && (!other.IsAI || other.Id < robot.Id);
}
