using System.Numerics;
using Base;

namespace Engine;

/// <summary>A ribbon that its object leaves behind as it moves, such as the sweep of a weapon or a plume of smoke.</summary>
[LateOrder(100)]
public sealed class Trail : Renderer, IWorldPaintable
{
    readonly List<(Vector3 At, Vector3 Edge, double Time)> points = [];
    readonly Ribbon ribbon = new();
    float fade = 1, fadeTime;

    /// <summary>How long a point stays in the ribbon, in seconds.</summary>
    public float Seconds = 0.25f;

    /// <summary>The width in the world. The ribbon narrows towards its end by the fraction <see cref="Narrow"/>.</summary>
    public float Width = 0.5f;
    public float Narrow = 1;

    /// <summary>Whether the ribbon extends along the object's own y axis, like a blade. Otherwise it faces the camera.</summary>
    public bool Blade;

    public Colour Colour = new(1, 1, 1, .8f);
    public Colour EndColour = new(1, 1, 1, 0);

    /// <summary>Whether new points are added. If not, the existing ones still age and disappear.</summary>
    public bool Emits = true;

    /// <summary>Starts a new ribbon.</summary>
    public void Activate()
    {
        points.Clear();
        (fade, fadeTime) = (1, 0);
        Emits = true;
    }

    /// <summary>Fades the ribbon out, then stops it.</summary>
    public void FadeOut(float seconds)
    {
        if (seconds > 0) fadeTime = seconds;
        else
        {
            fade = 0;
            Emits = false;
        }
    }

    protected internal override void LateFrame()
    {
        if (fadeTime > 0) fade = MathF.Max(0, fade - Time.Delta / fadeTime);
        if (fade <= 0) Emits = false;
        var oldest = Time.Seconds - Seconds;
        var expired = 0;
        while (expired < points.Count && points[expired].Time < oldest) expired++;
        points.RemoveRange(0, expired);
        if (!Emits) return;
        var at = Obj.Position;
        if (points.Count > 0 && Vector3.DistanceSquared(points[^1].At, at) < 1e-6f) points.RemoveAt(points.Count - 1);
        points.Add((at, Obj.Up * Width, Time.Seconds));
    }

    protected internal override void WhenDisabled()
    {
        base.WhenDisabled();
        points.Clear();
    }

    public override Bounds WorldBounds
    {
        get
        {
            var bounds = new Bounds(Obj.Position, Obj.Position);
            foreach (var (at, _, _) in points) bounds = bounds.With(at);
            return bounds.Grow(Width);
        }
    }

    internal override void Collect(CameraView view)
    {
        if (points.Count > 1 && fade > 0) view.Add(this, Obj.Position, SortingOrder);
    }

    /// <summary>Returns a position on the smooth curve through all points, between a point and the next.</summary>
    (Vector3 At, Vector3 Edge, double Time) Interpolate(int i, float fraction)
    {
        var (a, b, c, d) = (PointAt(i - 1), points[i], PointAt(i + 1), PointAt(i + 2));
        return (Curve(a.At, b.At, c.At, d.At), Curve(a.Edge, b.Edge, c.Edge, d.Edge), double.Lerp(b.Time, c.Time, fraction));

        Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
            b + fraction * .5f * (c - a + fraction * (2 * a - 5 * b + 4 * c - d + fraction * (3 * (b - c) + d - a)));
    }

    /// <summary>Returns a point, or the first or last one if the index is out of range.</summary>
    (Vector3 At, Vector3 Edge, double Time) PointAt(int i) => points[Math.Clamp(i, 0, points.Count - 1)];

    void IWorldPaintable.Paint(Painter painter, CameraView view)
    {
        painter.Material = SharedMaterial;
        ribbon.Clear();
        // A fast swing turns far from one frame to the next, so its path is smoothed with points in between.
        var steps = Blade ? 4 : 1;
        for (var i = 0; i <= (points.Count - 1) * steps; i++)
        {
            var (at, edge, time) = Blade ? Interpolate(i / steps, (float)(i % steps) / steps) : points[i];
            var age = Math.Clamp((float)(Time.Seconds - time) / Seconds, 0, 1);
            var colour = Colour.Lerp(Colour, EndColour, age);
            colour = colour.WithAlpha(colour.A * fade);
            var widthFactor = 1 - Narrow * age;
            if (Blade) ribbon.Add(at + edge * (1 - widthFactor), at + edge, colour, age);
            else ribbon.Add(at, PointAt(i + 1).At - PointAt(i - 1).At, view.Eye, Width * widthFactor, colour, age);
        }
        ribbon.Paint(painter, SharedMaterial?.MainTexture);
    }
}
