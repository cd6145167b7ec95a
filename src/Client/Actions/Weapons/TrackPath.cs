using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>Ways along recorded tracks, which are stretched to the length that is needed.</summary>
static class TrackPath
{
    /// <summary>How long tracks are recorded.</summary>
    public const float Length = 10;

    /// <param name="track">None for straight on.</param>
    /// <param name="covered">The length that lies behind.</param>
    /// <param name="whole">The length of the whole way.</param>
    public static (Vector3 Pos, Quaternion Rot) GetPose(this IAnimation? track, Vector3 start, Quaternion rot, float covered, float whole)
    {
        if (track == null || whole <= 0) return (start + Space.ToDirection(rot) * MathF.Min(covered, whole), rot);
        var scale = whole / Length;
        track.Sample(covered / scale, out var pos, out var turn, out _);
        return (start + Space.Rotate(rot, pos) * scale, rot * turn);
    }
}
