using System.Text;

namespace Engine;

/// <summary>A letter of a font. Lengths are shares of the letter size.</summary>
sealed class Glyph(FontFile file, int number, float advance)
{
    /// <summary>The size at which each glyph is drawn once.</summary>
    public const int Size = 48;

    bool drawn;

    public FontFile File => file;
    public int Number => number;
    public float Advance => advance;

    /// <summary>The page with the letter's distance field; none for a blank.</summary>
    public GlyphPage? Page { get; private set; }

    /// <summary>The part of the page, 0 to 1.</summary>
    public Rect Part { get; private set; }

    /// <summary>Where that part lies around the pen, y up.</summary>
    public Rect Box { get; private set; }

    /// <summary>Draws the letter's distance field when it is first needed.</summary>
    public void Draw()
    {
        if (drawn) return;
        drawn = true;
        const int margin = DistanceField.Outside + 1;
        if (file.Draw(number, Size, margin, out var width, out var height, out var left, out var top) is not { } picture) return;
        var field = new byte[picture.Length];
        DistanceField.Make(picture, width, height, file.Edges(number, Size, left, top), field);
        (Page, var x, var y) = GlyphPage.Place(field, width, height);
        Part = new((float)x / GlyphPage.Side, (float)y / GlyphPage.Side, (float)width / GlyphPage.Side, (float)height / GlyphPage.Side);
        Box = new((float)left / Size, (float)(top - height) / Size, (float)width / Size, (float)height / Size);
    }
}
