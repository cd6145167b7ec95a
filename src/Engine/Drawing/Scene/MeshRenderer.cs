using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// A renderer for a mesh at its object's position. Each part of the mesh uses the material with the same index. If there are fewer
/// materials than parts, the last one is used for the rest.
/// </summary>
public class MeshRenderer : Renderer
{
    public Mesh? Mesh;

    /// <summary>Whether the mesh has an outline, like everything that the player interacts with.</summary>
    public bool Outline;

    /// <summary>A tint that the mesh's colours are multiplied with.</summary>
    public Colour Colour = Colour.White;

    public override Bounds WorldBounds => Mesh?.Bounds.Transform(Obj.Matrix) ?? new(Obj.Position, Obj.Position);

    internal override void Collect(CameraView view)
    {
        if (Mesh == null) return;
        for (var i = 0; i < Mesh.Parts.Length; i++)
            view.Add(this, Mesh, i, GetMaterial(i), Obj.Matrix, Colour, SortingOrder);
    }

    internal Material GetMaterial(int part) =>
        SharedMaterials.Length == 0 ? Engine.Material.Default : SharedMaterials[Math.Min(part, SharedMaterials.Length - 1)];

    /// <summary>The object's matrix in the last frame.</summary>
    internal Matrix4x4 LastMatrix;

    /// <summary>Frames since the matrix last changed. The shadow of a static object is drawn only once.</summary>
    internal int StillFrames = int.MaxValue / 2;
    internal long LastStaticFrame;
}
