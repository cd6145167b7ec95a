using System.Numerics;

namespace Engine;

/// <summary>Draws a mesh that follows bones, which are objects of the scene.</summary>
public sealed class SkinnedMeshRenderer : MeshRenderer
{
    /// <summary>How far a pose may reach out of the box round the bones.</summary>
    const float BoneMargin = 0.55f;

    public SceneObject[] Bones = [];

    /// <summary>The way from the mesh to each bone at rest.</summary>
    public Matrix4x4[] InverseBindMatrices = [];

    public override Bounds WorldBounds
    {
        get
        {
            if (Bones.Length == 0) return base.WorldBounds;
            var bounds = Bounds.None;
            foreach (var bone in Bones) bounds = bounds.With(bone.Position);
            return bounds.Grow(BoneMargin * MathF.Abs(Bones[0].WorldScale.Y));
        }
    }

    Vector4[] rows = [];
    long rowsFrame = -1;

    /// <summary>Where the mesh's corners go: for each bone three rows that lead from the mesh at rest to the world.</summary>
    internal ReadOnlySpan<Vector4> BoneRows()
    {
        if (rowsFrame == Time.Frame && rows.Length == Bones.Length * 3) return rows;
        rowsFrame = Time.Frame;
        if (rows.Length != Bones.Length * 3) rows = new Vector4[Bones.Length * 3];
        for (var i = 0; i < Bones.Length; i++)
        {
            var way = Matrix4x4.Transpose(InverseBindMatrices[i] * Bones[i].Matrix);
            (rows[i * 3], rows[i * 3 + 1], rows[i * 3 + 2]) = (way.X, way.Y, way.Z);
        }
        return rows;
    }
}
