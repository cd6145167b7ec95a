using System.Numerics;

namespace Engine;

/// <summary>How far each node of a model follows a layer of animation: 0 not at all, 1 wholly.</summary>
public sealed class BoneMask(float[] shares)
{
    public float this[int node] => shares[node];
}

/// <summary>Position, rotation and scale of each node of a model, seen from its parent.</summary>
public sealed class Pose(int nodes)
{
    public readonly Vector3[] Positions = new Vector3[nodes];
    public readonly Quaternion[] Rotations = new Quaternion[nodes];
    public readonly Vector3[] Scales = new Vector3[nodes];

    public int Count => Positions.Length;

    /// <summary>From a node's own space to that of its parent.</summary>
    internal Matrix4x4 LocalMatrix(int node)
    {
        var turned = Matrix4x4.CreateScale(Scales[node]) * Matrix4x4.CreateFromQuaternion(Rotations[node]);
        return turned * Matrix4x4.CreateTranslation(Positions[node]);
    }

    /// <summary>Whether a node's space is that of its parent.</summary>
    internal bool IsIdentity(int node) => Positions[node] == default && Rotations[node].IsIdentity && Scales[node] == Vector3.One;

    public void Set(Pose other)
    {
        other.Positions.CopyTo(Positions, 0);
        other.Rotations.CopyTo(Rotations, 0);
        other.Scales.CopyTo(Scales, 0);
    }

    /// <summary>Moves this pose towards another one by a share.</summary>
    public void Blend(Pose to, float share, BoneMask? mask = null)
    {
        for (var i = 0; i < Positions.Length; i++)
        {
            var s = mask == null ? share : share * mask[i];
            if (s <= 0) continue;
            Positions[i] = Vector3.Lerp(Positions[i], to.Positions[i], s);
            Rotations[i] = Quaternion.Slerp(Rotations[i], to.Rotations[i], s);
            Scales[i] = Vector3.Lerp(Scales[i], to.Scales[i], s);
        }
    }

    /// <summary>Adds what a pose differs from another one.</summary>
    public void Add(Pose pose, Pose from, BoneMask? mask)
    {
        for (var i = 0; i < Positions.Length; i++)
        {
            var s = mask == null ? 1 : mask[i];
            if (s <= 0) continue;
            Positions[i] += (pose.Positions[i] - from.Positions[i]) * s;
            var turn = Quaternion.Inverse(from.Rotations[i]) * pose.Rotations[i];
            Rotations[i] = Quaternion.Normalize(Rotations[i] * Quaternion.Slerp(Quaternion.Identity, turn, s));
            Scales[i] *= Vector3.Lerp(Vector3.One, pose.Scales[i] / Vector3.Max(from.Scales[i], new(1e-5f)), s);
        }
    }
}
