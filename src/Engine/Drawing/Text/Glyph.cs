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
    public const int Finer = 3, Large = 70;

    /// <summary>How much room for outlines there is on each side of it.</summary>
    public const float Margin = (float)DistanceField.Outside / Size;

    /// <param name="Page">The page with the letter's distance field; none for a blank.</param>
    /// <param name="Part">The part of the page, 0 to 1.</param>
    /// <param name="Box">Where that part lies around the pen, y up.</param>
    public sealed record Picture(GlyphPage? Page, Rect Part, Rect Box)
    {
        /// <summary>The part and its place with only so much of the margin.</summary>
        public (Rect Part, Rect Box) With(float margin)
        {
            if (margin >= Margin) return (Part, Box);
            var less = new Vector2(Margin - margin);
            var lessOfPart = less * Part.Size / Box.Size;
            return (Rect.Between(Part.Min + lessOfPart, Part.Max - lessOfPart), Rect.Between(Box.Min + less, Box.Max - less));
        }
    }

    static readonly Picture blank = new(null, default, default);

    Picture? usual, fine;

    public FontFile File => file;
    public int Number => number;
    public float Advance => advance;

    /// <summary>The letter's distance field, made when it is first needed.</summary>
    public Picture Draw(bool isLarge) => isLarge ? fine ??= Make(Finer) : usual ??= Make(1);

    Picture Make(int finer)
    {
        var (size, margin) = (Size * finer, DistanceField.Outside * finer + 1);
        if (file.Draw(number, size, margin, out var width, out var height, out var left, out var top) is not { } picture) return blank;
        var field = new byte[picture.Length];
        DistanceField.Make(picture, width, height, file.Edges(number, size, left, top), field, finer);
        var (page, x, y) = GlyphPage.Place(field, width, height);
        const float pageWidth = GlyphPage.Width, pageHeight = GlyphPage.Height;
        var part = new Rect(x / pageWidth, y / pageHeight, width / pageWidth, height / pageHeight);
        var box = new Rect((float)left / size, (float)(top - height) / size, (float)width / size, (float)height / size);
        return new(page, part, box);
    }
}
