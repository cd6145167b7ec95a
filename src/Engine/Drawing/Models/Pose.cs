using System.Numerics;

namespace Engine;

/// <summary>How strongly an animation layer affects each node of a model, from 0 to 1.</summary>
public sealed class BoneMask(float[] weights)
{
    public float this[int node] => weights[node];
}

/// <summary>Position, rotation and scale of each node of a model, relative to its parent.</summary>
public sealed class Pose(int nodes)
{
    public readonly Vector3[] Positions = new Vector3[nodes];
    public readonly Quaternion[] Rotations = new Quaternion[nodes];
    public readonly Vector3[] Scales = new Vector3[nodes];

    public int Count => Positions.Length;

    /// <summary>Returns the matrix from a node's local space to its parent's.</summary>
    internal Matrix4x4 LocalMatrix(int node)
    {
        var rotatedAndScaled = Matrix4x4.CreateScale(Scales[node]) * Matrix4x4.CreateFromQuaternion(Rotations[node]);
        return rotatedAndScaled * Matrix4x4.CreateTranslation(Positions[node]);
    }

    /// <summary>Whether a node has no transformation relative to its parent.</summary>
    internal bool IsIdentity(int node) => Positions[node] == default && Rotations[node].IsIdentity && Scales[node] == Vector3.One;

    public void Set(Pose other)
    {
        other.Positions.CopyTo(Positions, 0);
        other.Rotations.CopyTo(Rotations, 0);
        other.Scales.CopyTo(Scales, 0);
    }

    /// <summary>Moves this pose towards another one by a fraction.</summary>
    public void Blend(Pose to, float fraction, BoneMask? mask = null)
    {
        for (var i = 0; i < Positions.Length; i++)
        {
            var weight = mask == null ? fraction : fraction * mask[i];
            if (weight <= 0) continue;
            Positions[i] = Vector3.Lerp(Positions[i], to.Positions[i], weight);
            Rotations[i] = Quaternion.Slerp(Rotations[i], to.Rotations[i], weight);
            Scales[i] = Vector3.Lerp(Scales[i], to.Scales[i], weight);
        }
    }

    /// <summary>Adds the difference between two poses to this one.</summary>
    public void Add(Pose pose, Pose reference, BoneMask? mask)
    {
        for (var i = 0; i < Positions.Length; i++)
        {
            var weight = mask == null ? 1 : mask[i];
            if (weight <= 0) continue;
            Positions[i] += (pose.Positions[i] - reference.Positions[i]) * weight;
            var rotation = Quaternion.Inverse(reference.Rotations[i]) * pose.Rotations[i];
            Rotations[i] = Quaternion.Normalize(Rotations[i] * Quaternion.Slerp(Quaternion.Identity, rotation, weight));
            Scales[i] *= Vector3.Lerp(Vector3.One, pose.Scales[i] / Vector3.Max(reference.Scales[i], new(1e-5f)), weight);
        }
    }
}
