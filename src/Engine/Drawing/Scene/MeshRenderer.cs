using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// Draws a mesh at its object's place. The parts of the mesh take the materials in turn; the last one serves for the rest.
/// </summary>
public class MeshRenderer : Renderer
{
    public Mesh? Mesh;

    /// <summary>Whether it has an ink line round it, as everything has that the player deals with.</summary>
    public bool Outline;

    /// <summary>Is multiplied with the colours of the mesh.</summary>
    public Colour Colour = Colour.White;

    public override Bounds WorldBounds => Mesh?.Bounds.Transform(Obj.Matrix) ?? new(Obj.Position, Obj.Position);

    internal override void Collect(CameraView view)
    {
        if (Mesh == null) return;
        for (var i = 0; i < Mesh.Parts.Length; i++)
            view.Add(this, Mesh, i, MaterialOf(i), Obj.Matrix, Colour, SortingOrder);
    }

    internal Material MaterialOf(int part) =>
        SharedMaterials.Length == 0 ? Engine.Material.Default : SharedMaterials[Math.Min(part, SharedMaterials.Length - 1)];

    /// <summary>The place in the last frame, and since how many frames it hasn't changed: still things cast their shadow once.</summary>
    internal Matrix4x4 LastMatrix;
    internal int StillFrames = int.MaxValue / 2;
    internal long LastStaticFrame;
}
