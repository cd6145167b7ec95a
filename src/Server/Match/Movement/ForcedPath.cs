using System.Numerics;

namespace Server;

/// <summary>Where a push, dodge or leap has led by a time: straight on at an even speed.</summary>
readonly record struct ForcedPath(Vector3 From, Vector3 To, float Seconds)
{
    public Vector3 At(float time) => Seconds <= 0 ? To : Vector3.Lerp(From, To, Math.Clamp(time / Seconds, 0, 1));
}
