using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// A painter for flat shapes: UI elements, text, sprites. It only collects what is to be drawn, and works without a window. Lengths
/// are in the space that <see cref="Transform"/> sets, with y up. Later shapes cover earlier ones.
/// </summary>
/// <param name="flat">Whether everything lies in one plane and is seen from the front. Only then can shapes be
/// reordered without a visible difference.</param>
public sealed partial class Painter(bool flat = true)
{
    const int MaxCorners = 24;

    /// <summary>Rectangles with a larger area get a separate batch, with a program that reads no texture.</summary>
    const float LargeRectArea = 400 * 400;

    readonly PaintBatcher batcher = new(flat);
    readonly List<PaintBatch> batches = [];
    readonly List<PaintMask> masks = [];
    PaintVertex[] vertices = new PaintVertex[4096];
    uint[] indices = new uint[6144], sortedIndices = new uint[6144];
    int vertexCount, indexCount, itemStart;

    // The shape that is being painted.
    PaintKey key;
    Vector2 min, max;

    /// <summary>The transformation from the space of the next shapes to the canvas.</summary>
    public Matrix4x4 Transform { get; set; } = Matrix4x4.Identity;

    /// <summary>A colour that all following shapes are multiplied with, for example for the opacity of a group.</summary>
    public Colour Tint { get; set; } = Colour.White;

    /// <summary>The material for the next shapes; null for the default one.</summary>
    public Material? Material { get; set; }

    /// <summary>The number of batches, and so of draw calls, for everything painted so far.</summary>
    public int BatchCount => batcher.BatchCount;

    /// <summary>Removes all shapes and resets all settings.</summary>
    public void Begin()
    {
        vertexCount = indexCount = itemStart = 0;
        batcher.Clear();
        masks.Clear();
        clips.Clear();
        clipStack.Clear();
        mask = 0;
        Transform = Matrix4x4.Identity;
        Tint = Colour.White;
        Material = null;
    }

    /// <summary>Paints a texture over a rectangle.</summary>
    /// <param name="part">The part of the texture to paint, from 0 to 1 on each axis; null for all of it.</param>
    public void DrawImage(Texture? texture, in Rect at, Colour colour, Rect? part = null)
    {
        var uv = Start(texture ?? Texture.White, part ?? Rect.Unit);
        AddQuad(at, uv, Premultiply(colour));
        End();
    }

    public void FillRect(in Rect at, Colour colour) => DrawImage(at.Width * at.Height > LargeRectArea ? Texture.Blank : null, at, colour);

    /// <summary>
    /// Paints a sprite over an element's rectangle. Its edges keep their size, and its shadow and rim extend beyond the rectangle.
    /// </summary>
    public void DrawSprite(Sprite sprite, in Rect at, Colour colour)
    {
        var uv = Start(sprite.Texture, sprite.Part);
        var whole = at.Grow(sprite.Overhang);
        if (sprite.IsSliced) AddSliced(sprite, whole, uv, Premultiply(colour));
        else AddQuad(whole, uv, Premultiply(colour));
        End();
    }

    /// <summary>Repeats a sprite at its natural size over a rectangle, starting at the lower left.</summary>
    public void DrawTiled(Sprite sprite, in Rect at, Colour colour)
    {
        var uv = Start(sprite.Texture, sprite.Part);
        var tint = Premultiply(colour);
        var size = Vector2.Max(sprite.Size, new(1e-3f));
        // Enlarge the tiles of a tiny sprite, because a large area would need millions of them.
        var scale = MathF.Max(1, MathF.Sqrt(at.Width / size.X * (at.Height / size.Y) / 4096));
        size *= scale;
        for (var y = at.Y; y < at.Top - 1e-4f; y += size.Y)
            for (var x = at.X; x < at.Right - 1e-4f; x += size.X)
            {
                var (width, height) = (MathF.Min(size.X, at.Right - x), MathF.Min(size.Y, at.Top - y));
                var part = uv with { Width = uv.Width * width / size.X, Height = uv.Height * height / size.Y };
                AddQuad(new(x, y, width, height), part, tint);
            }
        End();
    }

    /// <summary>Paints a fraction of a sprite, starting at one side, or around its centre like the hand of a clock.</summary>
    public void DrawPartial(Sprite sprite, in Rect at, Colour colour, FillFrom from, float fraction)
    {
        fraction = Math.Clamp(fraction, 0, 1);
        if (fraction <= 0) return;
        if (fraction >= 1)
        {
            DrawSprite(sprite, at, colour);
            return;
        }
        var whole = at.Grow(sprite.Overhang);
        switch (from)
        {
            case FillFrom.Left: Cut(new(-1, 0), new(whole.X + whole.Width * fraction, 0)); break;
            case FillFrom.Right: Cut(new(1, 0), new(whole.Right - whole.Width * fraction, 0)); break;
            case FillFrom.Bottom: Cut(new(0, -1), new(0, whole.Y + whole.Height * fraction)); break;
            case FillFrom.Top: Cut(new(0, 1), new(0, whole.Top - whole.Height * fraction)); break;
            default:
                // The hand cuts one half of the circle. The other half is either full or empty.
                var side = from == FillFrom.Clockwise ? 1 : -1;
                var angle = fraction * MathF.Tau;
                var hand = new Vector2(side * MathF.Sin(angle), MathF.Cos(angle));
                var behind = side * new Vector2(-hand.Y, hand.X);
                Cut(new(side, 0), whole.Centre);
                if (fraction > 0.5f)
                {
                    DrawSprite(sprite, at, colour);
                    EndCut();
                    Cut(new(-side, 0), whole.Centre);
                }
                Cut(behind, whole.Centre);
                break;
        }
        DrawSprite(sprite, at, colour);
        EndCut();
    }

    /// <summary>Paints a quad of a ribbon in the world, regardless of <see cref="Transform"/>.</summary>
    internal void DrawWorldQuad(
        Texture? texture, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Colour start, Colour end, float alongStart, float alongEnd)
    {
        var uv = Start(texture ?? Texture.White, Rect.Unit);
        var (first, last) = (Premultiply(start), Premultiply(end));
        var (from, to) = (uv.X + uv.Width * alongStart, uv.X + uv.Width * alongEnd);
        AddPolygon([
            new() { Position = a, Uv = new(from, uv.Y), Colour = first }, new() { Position = b, Uv = new(to, uv.Y), Colour = last },
            new() { Position = c, Uv = new(to, uv.Top), Colour = last }, new() { Position = d, Uv = new(from, uv.Top), Colour = first },
        ]);
        End();
    }

    /// <summary>Paints text on one line. Outlines are painted first, so that none covers a neighbouring glyph.</summary>
    /// <param name="start">The start of the baseline.</param>
    public void DrawText(
        Font font, ReadOnlySpan<char> text, float size, Vector2 start, Colour colour, params ReadOnlySpan<TextOutline> outlines)
    {
        for (var i = outlines.Length - 1; i >= 0; i--)
            DrawGlyphs(font, text, size, start + outlines[i].Offset, outlines[i].Colour, outlines[i].Width / 2);
        DrawGlyphs(font, text, size, start, colour);
    }

    /// <summary>Paints one layer of text: the glyphs themselves, or an outline behind them if <paramref name="grow"/> is set.</summary>
    /// <param name="grow">How much the glyphs grow on each side. Bold text uses a fiftieth of its size.</param>
    public void DrawGlyphs(Font font, ReadOnlySpan<char> text, float size, Vector2 start, Colour colour, float grow = 0)
    {
        var tint = Premultiply(colour);
        var grownPixels = Math.Clamp(grow / size * Glyph.Size, -DistanceField.InsidePixels + 1, DistanceField.OutsidePixels - 0.75f);
        var edge = DistanceField.Edge - grownPixels / (DistanceField.InsidePixels + DistanceField.OutsidePixels);
        var isLarge = size * Screen.Scale > Glyph.MinLargePixels;
        // Adding 2 tells the shader that this is the larger glyph image.
        if (isLarge) edge += 2;
        var margin = Math.Clamp((grow + PixelSize()) / size, 0, Glyph.Margin);
        Glyph? last = null;
        foreach (var rune in text.EnumerateRunes())
        {
            var glyph = font.GetGlyph(rune);
            if (last != null) start.X += font.Kerning(last, glyph) * size;
            last = glyph;
            if (glyph.GetImage(isLarge) is { Page: { } atlas } image)
            {
                if (key.Surface != atlas || indexCount == itemStart)
                {
                    End();
                    Start(atlas);
                }
                var (part, box) = image.WithMargin(margin);
                // Flip the image, because the rows of an atlas start at the top.
                AddQuad(new(start.X + box.X * size, start.Y + box.Y * size, box.Width * size, box.Height * size),
                    new(part.X, part.Top, part.Width, -part.Height), tint, edge);
            }
            start.X += glyph.Advance * size;
        }
        End();
    }

    /// <summary>
    /// Returns the maximum size of a screen pixel in the current space. In the world it is
    /// infinite, because the camera can be at any distance.
    /// </summary>
    float PixelSize() =>
        flat ? 1 / (MathF.Min(Screen.Scale, 1) * new Vector2(Transform.M11, Transform.M12).Length()) : float.PositiveInfinity;

    /// <summary>
    /// Fills the gaps between neighbouring glyphs, from the centre of each glyph to the centre of the next. Otherwise a rim behind the
    /// text's outline would show through the gaps.
    /// </summary>
    public void FillGlyphGaps(Font font, ReadOnlySpan<char> text, float size, Vector2 start, Colour colour)
    {
        const float edge = (float)DistanceField.OutsidePixels / Glyph.Size + .14f;
        Glyph? last = null;
        // The vertical line through the centre of the previous glyph.
        Rect previous = default;
        foreach (var rune in text.EnumerateRunes())
        {
            var glyph = font.GetGlyph(rune);
            if (last != null) start.X += font.Kerning(last, glyph) * size;
            last = glyph;
            var box = glyph.GetImage(size * Screen.Scale > Glyph.MinLargePixels).Box;
            var current = default(Rect);
            if (box.Width > 0)
                current = new(start.X + box.Centre.X * size, start.Y + (box.Y + edge) * size, 0, (box.Height - 2 * edge) * size);
            if (previous.Height > 0 && current.Height > 0)
            {
                var (low, high) = (MathF.Max(previous.Y, current.Y), MathF.Min(previous.Top, current.Top));
                if (high > low) FillRect(new(previous.X, low, current.X - previous.X, high - low), colour);
            }
            previous = current;
            start.X += glyph.Advance * size;
        }
    }

    void AddSliced(Sprite sprite, in Rect at, in Rect uv, uint tint)
    {
        var slices = sprite.Slices;
        // If the rectangle is too small for the sprite's corners, they shrink together.
        var shrink = slices.ScaleToFit(at);
        var natural = sprite.Size;
        Span<float> x = [at.X, at.X + slices.Left * shrink, at.Right - slices.Right * shrink, at.Right];
        Span<float> y = [at.Y, at.Y + slices.Bottom * shrink, at.Top - slices.Top * shrink, at.Top];
        Span<float> u = [uv.X, uv.X + uv.Width * slices.Left / natural.X, uv.Right - uv.Width * slices.Right / natural.X, uv.Right];
        Span<float> v = [uv.Y, uv.Y + uv.Height * slices.Bottom / natural.Y, uv.Top - uv.Height * slices.Top / natural.Y, uv.Top];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
            {
                var (width, height) = (x[column + 1] - x[column], y[row + 1] - y[row]);
                if (!(width > 0 && height > 0)) continue;
                var (fromU, toU) = column == 1 ? Middle(u, width, natural.X - slices.Left - slices.Right) : (u[column], u[column + 1]);
                var (fromV, toV) = row == 1 ? Middle(v, height, natural.Y - slices.Top - slices.Bottom) : (v[row], v[row + 1]);
                AddQuad(new(x[column], y[row], width, height), new(fromU, fromV, toU - fromU, toV - fromV), tint);
            }

        // If there is too little room for the middle at its natural size, crop it. If it
        // were squeezed, it would look blurred next to its sharp neighbours.
        static (float From, float To) Middle(Span<float> edges, float size, float natural)
        {
            var cut = size < natural ? (edges[2] - edges[1]) * (1 - size / natural) / 2 : 0;
            return (edges[1] + cut, edges[2] - cut);
        }
    }

    /// <summary>Starts a shape with a texture, and returns the part of the surface that holds the texture.</summary>
    Rect Start(Texture texture, in Rect part)
    {
        if (TextureAtlas.GetSlot(texture) is not { } slot)
        {
            Start(texture);
            return part;
        }
        Start(slot.Page);
        const float width = TextureAtlas.Width, height = TextureAtlas.Height;
        return new(
            (slot.X + part.X * texture.Width) / width, (slot.Y + part.Y * texture.Height) / height,
            part.Width * texture.Width / width, part.Height * texture.Height / height);
    }

    void Start(ISurface surface)
    {
        key = new(surface, Material, mask);
        itemStart = indexCount;
        (min, max) = (new(float.MaxValue), new(float.MinValue));
    }

    void End()
    {
        if (indexCount > itemStart) batcher.Add(key, itemStart, indexCount - itemStart, min, max);
        itemStart = indexCount;
    }

    void AddQuad(in Rect at, in Rect uv, uint colour, float edge = 0)
    {
        Span<PaintVertex> quad =
        [
            CreateVertex(at.Min, uv.Min, colour, edge), CreateVertex(new(at.X, at.Top), new(uv.X, uv.Top), colour, edge),
            CreateVertex(at.Max, uv.Max, colour, edge), CreateVertex(new(at.Right, at.Y), new(uv.Right, uv.Y), colour, edge),
        ];
        AddPolygon(quad);
    }

    PaintVertex CreateVertex(Vector2 at, Vector2 uv, uint colour, float edge = 0) =>
        new() { Position = Vector3.Transform(new Vector3(at, 0), Transform), Uv = uv, Colour = colour, Edge = edge };

    /// <summary>Adds a convex polygon, cut at the current clips.</summary>
    void AddPolygon(scoped ReadOnlySpan<PaintVertex> polygon)
    {
        Span<PaintVertex> clipped = stackalloc PaintVertex[MaxCorners];
        if (clips.Count > 0)
        {
            polygon.CopyTo(clipped);
            polygon = clipped[..Clip(clipped, polygon.Length)];
            if (polygon.Length < 3) return;
        }
        if (vertexCount + polygon.Length > vertices.Length) Array.Resize(ref vertices, vertices.Length * 2);
        if (indexCount + polygon.Length * 3 > indices.Length)
        {
            Array.Resize(ref indices, indices.Length * 2);
            sortedIndices = new uint[indices.Length];
        }
        for (var i = 0; i < polygon.Length; i++)
        {
            vertices[vertexCount + i] = polygon[i];
            var at = new Vector2(polygon[i].Position.X, polygon[i].Position.Y);
            (min, max) = (Vector2.Min(min, at), Vector2.Max(max, at));
        }
        for (var i = 2; i < polygon.Length; i++)
        {
            indices[indexCount++] = (uint)vertexCount;
            indices[indexCount++] = (uint)(vertexCount + i - 1);
            indices[indexCount++] = (uint)(vertexCount + i);
        }
        vertexCount += polygon.Length;
    }

    uint Premultiply(Colour c)
    {
        c *= Tint;
        var alpha = Math.Clamp(c.A, 0, 1);
        return Byte(c.R * alpha) | Byte(c.G * alpha) << 8 | Byte(c.B * alpha) << 16 | Byte(alpha) << 24;
        static uint Byte(float channel) => (uint)(Math.Clamp(channel, 0, 1) * 255 + 0.5f);
    }

    /// <summary>Returns everything that was painted, in the order in which it must be drawn.</summary>
    internal (ReadOnlyMemory<PaintVertex> Vertices, ReadOnlyMemory<uint> Indices, List<PaintBatch> Batches) Finish()
    {
        batcher.Write(indices.AsSpan(0, indexCount), sortedIndices, batches);
        return (vertices.AsMemory(0, vertexCount), sortedIndices.AsMemory(0, indexCount), batches);
    }
}
