using System.Numerics;

namespace Engine;

/// <summary>Draws a mesh that follows bones, which are objects of the scene.</summary>
public sealed class SkinnedMeshRenderer : MeshRenderer
{
    /// <summary>How far a pose may reach out of the box round the bones.</summary>
    const float Flesh = 0.55f;

    public SceneObject[] Bones = [];

    /// <summary>The way from the mesh to each bone at rest.</summary>
    public Matrix4x4[] ToBone = [];

    public override Bounds WorldBounds
    {
        get
        {
            if (Bones.Length == 0) return base.WorldBounds;
            var bounds = Bounds.None;
            foreach (var bone in Bones) bounds = bounds.With(bone.Position);
            return bounds.Grow(Flesh * MathF.Abs(Bones[0].WorldScale.Y));
        }
    }

    /// <summary>Where the mesh's corners go: for each bone the way from the mesh at rest to the world.</summary>
    internal void WriteBones(Span<Matrix4x4> places)
    {
        for (var i = 0; i < Bones.Length; i++) places[i] = ToBone[i] * Bones[i].Matrix;
    }
}
