using System.Numerics;

namespace Engine;

/// <summary>A letter of a font. Lengths are shares of the letter size.</summary>
sealed class Glyph(FontFile file, int number, float advance)
{
    /// <summary>The size at which each glyph is drawn once.</summary>
    public const int Size = 48;

    /// <summary>
    /// How much finer a glyph is drawn a second time, for letters so large (in dots of the screen) that the first picture would be lumpy.
    /// </summary>
    public const int LargeScale = 3, MinLargePixels = 70;

    /// <summary>How much room for outlines there is on each side of it.</summary>
    public const float Margin = (float)DistanceField.OutsidePixels / Size;

    /// <param name="Page">The page with the letter's distance field; none for a blank.</param>
    /// <param name="Part">The part of the page, 0 to 1.</param>
    /// <param name="Box">Where that part lies around the pen, y up.</param>
    public sealed record GlyphImage(GlyphAtlas? Page, Rect Part, Rect Box)
    {
        /// <summary>The part and its place with only so much of the margin.</summary>
        public (Rect Part, Rect Box) WithMargin(float margin)
        {
            if (margin >= Margin) return (Part, Box);
            var less = new Vector2(Margin - margin);
            var lessOfPart = less * Part.Size / Box.Size;
            return (Rect.FromMinMax(Part.Min + lessOfPart, Part.Max - lessOfPart), Rect.FromMinMax(Box.Min + less, Box.Max - less));
        }
    }

    static readonly GlyphImage blank = new(null, default, default);

    GlyphImage? normalImage, largeImage;

    public FontFile File => file;
    public int Index => number;
    public float Advance => advance;

    /// <summary>The letter's distance field, made when it is first needed.</summary>
    public GlyphImage GetImage(bool isLarge) => isLarge ? largeImage ??= CreateImage(LargeScale) : normalImage ??= CreateImage(1);

    GlyphImage CreateImage(int finer)
    {
        var (size, margin) = (Size * finer, DistanceField.OutsidePixels * finer + 1);
        if (file.Rasterise(number, size, margin, out var width, out var height, out var left, out var top) is not { } picture) return blank;
        var field = new byte[picture.Length];
        DistanceField.Create(picture, width, height, file.GetOutline(number, size, left, top), field, finer);
        var (page, x, y) = GlyphAtlas.Place(field, width, height);
        const float pageWidth = GlyphAtlas.Width, pageHeight = GlyphAtlas.Height;
        var part = new Rect(x / pageWidth, y / pageHeight, width / pageWidth, height / pageHeight);
        var box = new Rect((float)left / size, (float)(top - height) / size, (float)width / size, (float)height / size);
        return new(page, part, box);
    }
}
