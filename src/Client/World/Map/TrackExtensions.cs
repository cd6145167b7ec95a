using Common;
using Engine;

namespace Client;

/// <summary>Moves objects along a path. Their position depends only on the time, so that it is the same on all clients.</summary>
static class TrackExtensions
{
    /// <summary>Moves an object to the position and rotation that the track has at a time.</summary>
    public static void ApplyTo(this IAnimation track, SceneObject obj, float time)
    {
        track.Sample(time, out var pos, out var rot, out _);
        (obj.Position, obj.Rotation) = (pos, rot);
    }
}
