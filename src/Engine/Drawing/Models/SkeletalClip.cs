using System.Numerics;

namespace Engine;

/// <summary>A motion: for each node that it moves, its place at every thirtieth of a second.</summary>
public sealed class SkeletalClip
{
    public const float Rate = 30;

    /// <summary>What one node does. An array with one entry stands for a value that doesn't change.</summary>
    internal sealed record Track(string Node, Vector3[] Positions, Quaternion[] Rotations, Vector3[] Scales);

    internal readonly Track[] Tracks;

    internal SkeletalClip(string name, float length, Track[] tracks) => (Name, Length, Tracks) = (name, length, tracks);

    public string Name { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    public override string ToString() => $"{Name} ({Length} s)";
}

/// <summary>A clip as a certain model plays it: its tracks lead to the model's nodes by their names.</summary>
public sealed class BoundClip
{
    readonly (int Node, SkeletalClip.Track Track)[] tracks;

    internal BoundClip(SkeletalClip clip, ModelData model)
    {
        Clip = clip;
        tracks = [.. clip.Tracks.Select(track => (Node: model.IndexOf(track.Node), track)).Where(found => found.Node >= 0)];
    }

    public SkeletalClip Clip { get; }

    /// <summary>Writes the pose at a time, held at both ends, into the nodes that the clip moves; it takes no memory.</summary>
    public void Sample(float seconds, Pose pose)
    {
        var frame = Math.Clamp(seconds, 0, Clip.Length) * SkeletalClip.Rate;
        var first = (int)frame;
        var share = frame - first;
        foreach (var (node, track) in tracks)
        {
            pose.Positions[node] = Interpolate(track.Positions, first, share);
            pose.Scales[node] = Interpolate(track.Scales, first, share);
            var rotations = track.Rotations;
            var (a, b) = (Math.Min(first, rotations.Length - 1), Math.Min(first + 1, rotations.Length - 1));
            // Neighbouring frames lie close together and on the same side, so the straight way is exact enough.
            pose.Rotations[node] = a == b ? rotations[a] : Quaternion.Lerp(rotations[a], rotations[b], share);
        }
    }

    static Vector3 Interpolate(Vector3[] values, int first, float share)
    {
        var (a, b) = (Math.Min(first, values.Length - 1), Math.Min(first + 1, values.Length - 1));
        return a == b ? values[a] : Vector3.Lerp(values[a], values[b], share);
    }
}
