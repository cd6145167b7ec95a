using System.Numerics;

namespace Engine;

/// <summary>A glyph of a font. Lengths are fractions of the text size.</summary>
sealed class Glyph(FontFile file, int index, float advance)
{
    /// <summary>The size at which a glyph's normal image is drawn, in pixels.</summary>
    public const int Size = 48;

    /// <summary>
    /// Each glyph has a second image, which is <see cref="LargeScale"/> times as large. It is used for text above
    /// <see cref="MinLargePixels"/> screen pixels, at which the normal image would look lumpy.
    /// </summary>
    public const int LargeScale = 3, MinLargePixels = 70;

    /// <summary>The room for outlines on each side of the glyph.</summary>
    public const float Margin = (float)DistanceField.OutsidePixels / Size;

    /// <param name="Page">The atlas with the glyph's distance field; null for a blank.</param>
    /// <param name="Part">The part of the atlas, from 0 to 1.</param>
    /// <param name="Box">The position of that part relative to the pen, with y up.</param>
    public sealed record GlyphImage(GlyphAtlas? Page, Rect Part, Rect Box)
    {
        /// <summary>Returns the part and its position with a smaller margin.</summary>
        public (Rect Part, Rect Box) WithMargin(float margin)
        {
            if (margin >= Margin) return (Part, Box);
            var inset = new Vector2(Margin - margin);
            var partInset = inset * Part.Size / Box.Size;
            return (Rect.FromMinMax(Part.Min + partInset, Part.Max - partInset), Rect.FromMinMax(Box.Min + inset, Box.Max - inset));
        }
    }

    static readonly GlyphImage blankImage = new(null, default, default);

    GlyphImage? normalImage, largeImage;

    public FontFile File => file;
    public int Index => index;
    public float Advance => advance;

    /// <summary>Returns the glyph's distance field, which is created when it is first needed.</summary>
    public GlyphImage GetImage(bool isLarge) => isLarge ? largeImage ??= CreateImage(LargeScale) : normalImage ??= CreateImage(1);

    GlyphImage CreateImage(int scale)
    {
        var (size, margin) = (Size * scale, DistanceField.OutsidePixels * scale + 1);
        if (file.Rasterise(index, size, margin, out var width, out var height, out var left, out var top) is not { } image)
            return blankImage;
        var field = new byte[image.Length];
        DistanceField.Create(image, width, height, file.GetOutline(index, size, left, top), field, scale);
        var (atlas, x, y) = GlyphAtlas.Place(field, width, height);
        const float atlasWidth = GlyphAtlas.Width, atlasHeight = GlyphAtlas.Height;
        var part = new Rect(x / atlasWidth, y / atlasHeight, width / atlasWidth, height / atlasHeight);
        var box = new Rect((float)left / size, (float)(top - height) / size, (float)width / size, (float)height / size);
        return new(atlas, part, box);
    }
}
