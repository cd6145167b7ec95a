using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>Computes positions along recorded tracks, which are stretched to the required length.</summary>
static class TrackPath
{
    /// <summary>Length of the recorded tracks.</summary>
    public const float RecordedLength = 10;

    /// <param name="track">Null for a straight line.</param>
    /// <param name="covered">The distance covered so far.</param>
    public static (Vector3 Pos, Quaternion Rot) GetPose(
        this IAnimation? track, Vector3 start, Quaternion rot, float covered, float totalLength)
    {
        if (track == null || totalLength <= 0) return (start + Space.ToDirection(rot) * MathF.Min(covered, totalLength), rot);
        var scale = totalLength / RecordedLength;
        track.Sample(covered / scale, out var pos, out var trackRot, out _);
        return (start + Space.Rotate(rot, pos) * scale, rot * trackRot);
    }
}
