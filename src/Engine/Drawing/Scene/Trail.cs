using System.Numerics;
using Base;

namespace Engine;

/// <summary>A band that its object leaves behind as it moves: the sweep of a weapon, a plume of smoke.</summary>
[LateOrder(100)]
public sealed class Trail : Renderer, IWorldPaintable
{
    readonly List<(Vector3 At, Vector3 Edge, double Time)> points = [];
    readonly Ribbon ribbon = new();
    float fade = 1, fadeTime;

    /// <summary>How long a place stays in the band.</summary>
    public float Seconds = 0.25f;

    /// <summary>The width in the world. The band narrows towards its end by <see cref="Narrow"/>.</summary>
    public float Width = 0.5f;
    public float Narrow = 1;

    /// <summary>Stretches the band along the object's own y axis, as a blade does; else it turns its flat side to whoever looks.</summary>
    public bool Blade;

    public Colour Colour = new(1, 1, 1, .8f);
    public Colour EndColour = new(1, 1, 1, 0);

    /// <summary>Whether new places are added. The band goes on ageing without.</summary>
    public bool Emits = true;

    /// <summary>Begins a new band.</summary>
    public void Activate()
    {
        points.Clear();
        (fade, fadeTime) = (1, 0);
        Emits = true;
    }

    /// <summary>Lets the band grow paler until it is gone, and ends it.</summary>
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
        var gone = 0;
        while (gone < points.Count && points[gone].Time < oldest) gone++;
        points.RemoveRange(0, gone);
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

    /// <summary>A place on the smooth way through all places.</summary>
    (Vector3 At, Vector3 Edge, double Time) Interpolate(int i, float share)
    {
        var (a, b, c, d) = (PointAt(i - 1), points[i], PointAt(i + 1), PointAt(i + 2));
        return (Curve(a.At, b.At, c.At, d.At), Curve(a.Edge, b.Edge, c.Edge, d.Edge), double.Lerp(b.Time, c.Time, share));

        Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
            b + share * .5f * (c - a + share * (2 * a - 5 * b + 4 * c - d + share * (3 * (b - c) + d - a)));
    }

    /// <summary>A place, or that at the end of the band behind which it would lie.</summary>
    (Vector3 At, Vector3 Edge, double Time) PointAt(int i) => points[Math.Clamp(i, 0, points.Count - 1)];

    void IWorldPaintable.Paint(Painter painter, CameraView view)
    {
        painter.Material = SharedMaterial;
        ribbon.Clear();
        // A quick blow turns far from one frame to the next: its way is a curve all the same.
        var steps = Blade ? 4 : 1;
        for (var i = 0; i <= (points.Count - 1) * steps; i++)
        {
            var (at, edge, time) = Blade ? Interpolate(i / steps, (float)(i % steps) / steps) : points[i];
            var age = Math.Clamp((float)(Time.Seconds - time) / Seconds, 0, 1);
            var colour = Colour.Lerp(Colour, EndColour, age);
            colour = colour.WithAlpha(colour.A * fade);
            var share = 1 - Narrow * age;
            if (Blade) ribbon.Add(at + edge * (1 - share), at + edge, colour, age);
            else ribbon.Add(at, PointAt(i + 1).At - PointAt(i - 1).At, view.Eye, Width * share, colour, age);
        }
        ribbon.Paint(painter, SharedMaterial?.MainTexture);
    }
}
