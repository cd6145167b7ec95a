using System.Numerics;
using Base;

namespace Engine;

/// <summary>A renderer for a mesh that follows bones, which are objects of the scene.</summary>
public sealed class SkinnedMeshRenderer : MeshRenderer
{
    /// <summary>How far the mesh can extend beyond the box around its bones.</summary>
    const float BoneMargin = 0.55f;

    public SceneObject[] Bones = [];

    /// <summary>For each bone, the matrix from the mesh to the bone in the rest pose.</summary>
    public Matrix4x4[] InverseBindMatrices = [];

    /// <summary>
    /// The colour of a second outline around the whole figure, which stays visible when other objects cover it. Transparent for none.
    /// </summary>
    public Colour OutlineColour = Colour.Clear;

    /// <summary>The object that contains the mesh, its bones, and everything that is attached to them.</summary>
    internal SceneObject Figure => Obj.Parent ?? Obj;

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

    Vector4[] boneRows = [];
    long boneRowsFrame = -1;

    /// <summary>Returns three matrix rows for each bone. The matrix transforms the mesh from its rest pose to the world.</summary>
    internal ReadOnlySpan<Vector4> GetBoneRows()
    {
        if (boneRowsFrame == Time.Frame && boneRows.Length == Bones.Length * 3) return boneRows;
        boneRowsFrame = Time.Frame;
        if (boneRows.Length != Bones.Length * 3) boneRows = new Vector4[Bones.Length * 3];
        for (var i = 0; i < Bones.Length; i++)
        {
            var matrix = Matrix4x4.Transpose(InverseBindMatrices[i] * Bones[i].Matrix);
            (boneRows[i * 3], boneRows[i * 3 + 1], boneRows[i * 3 + 2]) = (matrix.X, matrix.Y, matrix.Z);
        }
        return boneRows;
    }
}
