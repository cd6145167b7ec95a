using System.Numerics;
using Base;

namespace Engine;

/// <summary>A renderer for a line through points, drawn as a flat ribbon that faces the camera.</summary>
public sealed class LineRenderer : Renderer, IWorldPaintable
{
    readonly Ribbon ribbon = new();

    public List<Vector3> Points = [];

    /// <summary>Whether the points are in world space instead of the object's local space.</summary>
    public bool InWorld;

    /// <summary>Whether the last point is connected to the first.</summary>
    public bool Closed;

    public float Width = 0.1f;

    /// <summary>The width at the last point; below 0 it is the same as <see cref="Width"/>.</summary>
    public float EndWidth = -1;

    public Colour Colour = Colour.White;
    public Colour? EndColour;

    public override Bounds WorldBounds
    {
        get
        {
            var bounds = Bounds.None;
            foreach (var point in Points) bounds = bounds.With(InWorld ? point : Obj.ToWorld(point));
            return bounds.IsNone ? new(Obj.Position, Obj.Position) : bounds.Grow(MathF.Max(Width, EndWidth));
        }
    }

    internal override void Collect(CameraView view)
    {
        if (Points.Count > 1) view.Add(this, WorldBounds.Centre, SortingOrder);
    }

    void IWorldPaintable.Paint(Painter painter, CameraView view)
    {
        painter.Material = SharedMaterial;
        ribbon.Clear();
        var count = Closed ? Points.Count + 1 : Points.Count;
        for (var i = 0; i < count; i++)
        {
            var fraction = (float)i / (count - 1);
            var direction = At(i + 1, count) - At(i - 1, count);
            var width = EndWidth < 0 ? Width : float.Lerp(Width, EndWidth, fraction);
            var colour = EndColour is { } end ? Colour.Lerp(Colour, end, fraction) : Colour;
            ribbon.Add(At(i, count), direction, view.Eye, width, colour, fraction);
        }
        ribbon.Paint(painter, SharedMaterial?.MainTexture);
    }

    Vector3 At(int i, int count)
    {
        var point = Points[Closed ? (i + Points.Count) % Points.Count : Math.Clamp(i, 0, count - 1)];
        return InWorld ? point : Obj.ToWorld(point);
    }
}
