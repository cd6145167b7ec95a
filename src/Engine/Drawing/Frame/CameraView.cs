using System.Numerics;
using Base;

namespace Engine;

/// <summary>Everything that one camera sees in this frame, sorted for drawing. Works without a window.</summary>
sealed class CameraView
{
    public readonly DrawList Solid = new(), Ground = new(), Transparent = new();

    /// <summary>
    /// Flat objects in the world. Items of <see cref="Transparent"/> without a mesh refer
    /// to them: <see cref="DrawItem.Part"/> is an index into this list.
    /// </summary>
    public readonly List<IWorldPaintable> Paintables = [];

    Frustum frustum;
    float pixelsAtUnitDistance;

    /// <summary>Whether to simplify distant meshes. A graphics card draws the original meshes just as quickly.</summary>
    bool simplifiesMeshes;

    public Camera Camera { get; private set; } = null!;
    public Matrix4x4 ViewProjection { get; private set; }
    public Vector3 Eye { get; private set; }
    public Vector3 Forward { get; private set; }

    public void Build(Camera camera)
    {
        Solid.Clear();
        Ground.Clear();
        Transparent.Clear();
        Paintables.Clear();
        Camera = camera;
        ViewProjection = camera.ViewProjection;
        (Eye, Forward) = (camera.Obj.Position, camera.Obj.Forward);
        frustum = new(ViewProjection);
        pixelsAtUnitDistance = camera.ProjectionMatrix.M22 / 2 * camera.ScreenRect.Height * (camera.Target == null ? Screen.Scale : 1);
        pixelsAtUnitDistance *= camera.Attention;
        simplifiesMeshes = RenderLoop.ActiveRenderer is not { Device.IsSoftware: false };
        foreach (var renderer in Renderer.All)
        {
            if (!camera.Layers.Has(renderer.Obj.LayerNumber) || !frustum.Sees(renderer.WorldBounds)) continue;
            renderer.MarkVisible();
            renderer.Collect(this);
        }
        Solid.Sort();
        Ground.Sort();
        Transparent.Sort();
    }

    public bool Sees(in Bounds bounds) => frustum.Sees(bounds);

    public void Add(MeshRenderer? renderer, Mesh mesh, int part, Material material, in Matrix4x4 matrix, Colour colour, int sortingOrder)
    {
        if (simplifiesMeshes && material.Shader.Stage != DrawStage.Ground) mesh = mesh.SelectLod(PixelsPerUnitAt(matrix));
        if (material.Shader.TakesTint) colour *= material.Tint;
        // Lighting is computed with linear colours, so square the colour. The shader's last step, a square root, converts the result back.
        var tint = new Vector4(colour.R * colour.R, colour.G * colour.G, colour.B * colour.B, colour.A);
        var item = new DrawItem { Renderer = renderer, Mesh = mesh, Part = part, Material = material, Matrix = matrix, Tint = tint };
        switch (material.Shader.Stage)
        {
            case DrawStage.Solid: Solid.Add(item, DrawList.GroupKey(item)); break;
            case DrawStage.Ground: Ground.Add(item, DrawList.GroupKey(item)); break;
            default: Transparent.Add(item, DrawList.BackToFrontKey(sortingOrder, DistanceTo(mesh.Bounds.Transform(matrix).Centre))); break;
        }
    }

    public void Add(IWorldPaintable paintable, Vector3 position, int sortingOrder)
    {
        Transparent.Add(new DrawItem { Part = Paintables.Count }, DrawList.BackToFrontKey(sortingOrder, DistanceTo(position)));
        Paintables.Add(paintable);
    }

    /// <summary>Returns how many pixels long one unit of a mesh appears on screen when it is drawn with the given matrix.</summary>
    float PixelsPerUnitAt(in Matrix4x4 matrix)
    {
        var size = new Vector3(matrix.M21, matrix.M22, matrix.M23).Length();
        return pixelsAtUnitDistance * size / (Camera.Orthographic ? 1 : MathF.Max(DistanceTo(matrix.Translation), 0));
    }

    float DistanceTo(Vector3 point) => Vector3.Dot(point - Eye, Forward);
}

/// <summary>A flat object in the world, such as a sprite, a line or text.</summary>
interface IWorldPaintable
{
    void Paint(Painter painter, CameraView view);
}
