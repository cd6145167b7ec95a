using System.Numerics;

namespace Engine;

/// <summary>An animation: for each node that it moves, the position, rotation and scale at 30 frames per second.</summary>
public sealed class SkeletalClip
{
    public const float FramesPerSecond = 30;

    /// <summary>The animation of one node. An array with a single entry is a value that doesn't change.</summary>
    internal sealed record Track(string Node, Vector3[] Positions, Quaternion[] Rotations, Vector3[] Scales);

    internal readonly Track[] Tracks;

    internal SkeletalClip(string name, float length, Track[] tracks) => (Name, Length, Tracks) = (name, length, tracks);

    public string Name { get; }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    public override string ToString() => $"{Name} ({Length} s)";
}
