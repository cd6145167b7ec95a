using System.Numerics;

namespace Server;

/// <summary>The path of a push, dodge or leap: a straight line at constant speed.</summary>
readonly record struct ForcedPath(Vector3 From, Vector3 To, float Seconds)
{
    public Vector3 PositionAt(float time) => Seconds <= 0 ? To : Vector3.Lerp(From, To, Math.Clamp(time / Seconds, 0, 1));
}
