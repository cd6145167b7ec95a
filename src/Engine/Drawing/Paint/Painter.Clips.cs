using System.Numerics;

namespace Engine;

// Rectangles and masks that hide everything outside them.
partial class Painter
{
    /// <summary>
    /// Lines on the canvas that each hide one side. x and y are the normal that points to the visible side, z is the distance.
    /// </summary>
    readonly List<Vector3> clips = [];
    readonly List<(int Clips, int Mask)> clipStack = [];
    int mask, cutCount;

    /// <summary>
    /// Hides everything that is painted outside a rectangle, until <see cref="PopClip"/>. Nested rectangles are combined.
    /// </summary>
    public void PushClip(in Rect at)
    {
        clipStack.Add((clips.Count, mask));
        AddLine(new(1, 0), at.Min);
        AddLine(new(0, 1), at.Min);
        AddLine(new(-1, 0), at.Max);
        AddLine(new(0, -1), at.Max);
    }

    /// <summary>
    /// Hides everything that is painted outside the shape of a sprite, until
    /// <see cref="PopClip"/>. If masks are nested, only the innermost one applies.
    /// </summary>
    public void PushMask(Sprite sprite, in Rect at)
    {
        PushClip(at);
        if (!Matrix4x4.Invert(Transform, out var fromCanvas)) return;
        masks.Add(new(sprite, at, fromCanvas));
        mask = masks.Count;
    }

    public void PopClip()
    {
        var (count, outerMask) = clipStack[^1];
        clipStack.RemoveAt(clipStack.Count - 1);
        clips.RemoveRange(count, clips.Count - count);
        mask = outerMask;
    }

    internal PaintMask GetMask(in PaintKey key) => masks[key.Mask - 1];

    void Cut(Vector2 inwards, Vector2 through)
    {
        AddLine(inwards, through);
        cutCount++;
    }

    void EndCut()
    {
        clips.RemoveRange(clips.Count - cutCount, cutCount);
        cutCount = 0;
    }

    void AddLine(Vector2 inwards, Vector2 through)
    {
        // Two points of the line are transformed instead of its normal, because the canvas may be rotated and stretched.
        var a = Vector3.Transform(new Vector3(through, 0), Transform);
        var b = Vector3.Transform(new Vector3(through + new Vector2(-inwards.Y, inwards.X), 0), Transform);
        var inside = Vector3.Transform(new Vector3(through + inwards, 0), Transform);
        var normal = Vector2.Normalize(new(a.Y - b.Y, b.X - a.X));
        var distance = -(normal.X * a.X + normal.Y * a.Y);
        if (normal.X * inside.X + normal.Y * inside.Y + distance < 0) (normal, distance) = (-normal, -distance);
        // If the element has no size, hide everything.
        clips.Add(float.IsNaN(normal.X) ? new(0, 0, -1) : new(normal, distance));
    }

    /// <summary>Cuts a polygon at all lines, and returns the number of vertices that are left.</summary>
    int Clip(Span<PaintVertex> polygon, int count)
    {
        Span<float> distances = stackalloc float[MaxCorners];
        Span<PaintVertex> clipped = stackalloc PaintVertex[MaxCorners];
        foreach (var line in clips)
        {
            var insideCount = 0;
            for (var i = 0; i < count; i++)
            {
                distances[i] = line.X * polygon[i].Position.X + line.Y * polygon[i].Position.Y + line.Z;
                if (distances[i] >= 0) insideCount++;
            }
            if (insideCount == count) continue;
            if (insideCount == 0) return 0;
            var newCount = 0;
            for (var i = 0; i < count && newCount < MaxCorners - 1; i++)
            {
                var next = (i + 1) % count;
                if (distances[i] >= 0) clipped[newCount++] = polygon[i];
                if (distances[i] >= 0 != distances[next] >= 0)
                    clipped[newCount++] = Interpolate(polygon[i], polygon[next], distances[i] / (distances[i] - distances[next]));
            }
            clipped[..newCount].CopyTo(polygon);
            count = newCount;
        }
        return count;
    }

    static PaintVertex Interpolate(in PaintVertex a, in PaintVertex b, float fraction) => new()
    {
        Position = Vector3.Lerp(a.Position, b.Position, fraction),
        Uv = Vector2.Lerp(a.Uv, b.Uv, fraction),
        Colour = a.Colour == b.Colour ? a.Colour : Blend(a.Colour, b.Colour, fraction),
        Edge = a.Edge,
    };

    static uint Blend(uint a, uint b, float fraction)
    {
        var result = 0u;
        for (var shift = 0; shift < 32; shift += 8)
            result |= (uint)float.Lerp(a >> shift & 255, b >> shift & 255, fraction) << shift;
        return result;
    }
}
