using System.Numerics;

namespace Engine;

// Rectangles and shapes that hide what lies outside them.
partial class Painter
{
    /// <summary>Lines in the canvas, each hiding one side: x and y of what points inwards, and the distance.</summary>
    readonly List<Vector3> clips = [];
    readonly List<(int Clips, int Mask)> clipStack = [];
    int mask, cutCount;

    /// <summary>Hides all that is painted outside a rectangle until <see cref="PopClip"/>. Clips within clips add up.</summary>
    public void PushClip(in Rect at)
    {
        clipStack.Add((clips.Count, mask));
        AddLine(new(1, 0), at.Min);
        AddLine(new(0, 1), at.Min);
        AddLine(new(-1, 0), at.Max);
        AddLine(new(0, -1), at.Max);
    }

    /// <summary>
    /// Shows what follows only through the shape of a sprite, until <see cref="PopClip"/>. Of shapes within shapes the innermost counts.
    /// </summary>
    public void PushMask(Sprite sprite, in Rect at)
    {
        PushClip(at);
        if (!Matrix4x4.Invert(Place, out var back)) return;
        masks.Add(new(sprite, at, back));
        mask = masks.Count;
    }

    public void PopClip()
    {
        var (count, before) = clipStack[^1];
        clipStack.RemoveAt(clipStack.Count - 1);
        clips.RemoveRange(count, clips.Count - count);
        mask = before;
    }

    internal PaintMask MaskOf(in PaintKey key) => masks[key.Mask - 1];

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
        // The line is carried over by two of its points, for the canvas may have turned and stretched it.
        var a = Vector3.Transform(new Vector3(through, 0), Place);
        var b = Vector3.Transform(new Vector3(through + new Vector2(-inwards.Y, inwards.X), 0), Place);
        var inside = Vector3.Transform(new Vector3(through + inwards, 0), Place);
        var normal = Vector2.Normalize(new(a.Y - b.Y, b.X - a.X));
        var distance = -(normal.X * a.X + normal.Y * a.Y);
        if (normal.X * inside.X + normal.Y * inside.Y + distance < 0) (normal, distance) = (-normal, -distance);
        // An element without extent hides everything.
        clips.Add(float.IsNaN(normal.X) ? new(0, 0, -1) : new(normal, distance));
    }

    /// <summary>Cuts a polygon along all lines, and gives the number of corners that are left.</summary>
    int Clip(Span<PaintVertex> polygon, int count)
    {
        Span<float> side = stackalloc float[MaxCorners];
        Span<PaintVertex> rest = stackalloc PaintVertex[MaxCorners];
        foreach (var line in clips)
        {
            var within = 0;
            for (var i = 0; i < count; i++)
            {
                side[i] = line.X * polygon[i].Position.X + line.Y * polygon[i].Position.Y + line.Z;
                if (side[i] >= 0) within++;
            }
            if (within == count) continue;
            if (within == 0) return 0;
            var left = 0;
            for (var i = 0; i < count && left < MaxCorners - 1; i++)
            {
                var next = (i + 1) % count;
                if (side[i] >= 0) rest[left++] = polygon[i];
                if (side[i] >= 0 != side[next] >= 0) rest[left++] = Interpolate(polygon[i], polygon[next], side[i] / (side[i] - side[next]));
            }
            rest[..left].CopyTo(polygon);
            count = left;
        }
        return count;
    }

    static PaintVertex Interpolate(in PaintVertex a, in PaintVertex b, float share) => new()
    {
        Position = Vector3.Lerp(a.Position, b.Position, share),
        Uv = Vector2.Lerp(a.Uv, b.Uv, share),
        Colour = a.Colour == b.Colour ? a.Colour : Blend(a.Colour, b.Colour, share),
        Edge = a.Edge,
    };

    static uint Blend(uint a, uint b, float share)
    {
        var result = 0u;
        for (var shift = 0; shift < 32; shift += 8)
            result |= (uint)float.Lerp(a >> shift & 255, b >> shift & 255, share) << shift;
        return result;
    }
}
