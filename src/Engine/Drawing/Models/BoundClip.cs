using System.Numerics;

namespace Engine;

/// <summary>A clip that is ready to be played by a certain model. Its tracks are assigned to the model's nodes by name.</summary>
public sealed class BoundClip
{
    readonly (int Node, SkeletalClip.Track Track)[] tracks;

    internal BoundClip(SkeletalClip clip, ModelData model)
    {
        Clip = clip;
        tracks = [.. clip.Tracks.Select(track => (Node: model.IndexOf(track.Node), track)).Where(found => found.Node >= 0)];
    }

    public SkeletalClip Clip { get; }

    /// <summary>
    /// Writes the pose at a time into the nodes that the clip moves. The time is limited to the clip's length. Doesn't allocate memory.
    /// </summary>
    public void Sample(float seconds, Pose pose)
    {
        var frame = Math.Clamp(seconds, 0, Clip.Length) * SkeletalClip.FramesPerSecond;
        var first = (int)frame;
        var fraction = frame - first;
        foreach (var (node, track) in tracks)
        {
            pose.Positions[node] = Interpolate(track.Positions, first, fraction);
            pose.Scales[node] = Interpolate(track.Scales, first, fraction);
            var rotations = track.Rotations;
            var (a, b) = (Math.Min(first, rotations.Length - 1), Math.Min(first + 1, rotations.Length - 1));
            // Neighbouring frames are close together, and their quaternions have the same sign, so linear interpolation is accurate enough.
            pose.Rotations[node] = a == b ? rotations[a] : Quaternion.Lerp(rotations[a], rotations[b], fraction);
        }
    }

    static Vector3 Interpolate(Vector3[] values, int first, float fraction)
    {
        var (a, b) = (Math.Min(first, values.Length - 1), Math.Min(first + 1, values.Length - 1));
        return a == b ? values[a] : Vector3.Lerp(values[a], values[b], fraction);
    }
}
