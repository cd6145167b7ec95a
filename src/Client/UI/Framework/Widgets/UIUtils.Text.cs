using System.Numerics;
using System.Text;
using Base;
using Engine;

namespace Client;

partial class UIUtils
{
    // ---- measuring

    /// <summary>Returns the size of a text without line wrapping.</summary>
    public static Vector2 CalculatePrintedSize(Text text) => text.Measure(float.PositiveInfinity);

    /// <summary>Returns the size of a string without its tags, measured character by character.</summary>
    public static Vector2 CalculatePrintedSize(string? text, float lineHeight, float spacing, Font font, float size)
    {
        if (string.IsNullOrEmpty(text)) return Vector2.Zero;
        float x = 0, y = 0, widest = 0;
        foreach (var rune in StripSymbols(text)!.EnumerateRunes())
        {
            if (rune.Value == '\n')
            {
                y += lineHeight;
                widest = MathF.Max(widest, x);
                x = 0;
                continue;
            }
            var width = rune.Value < ' ' ? 0 : font.Advance(rune, size);
            if (width > 0) x += spacing + width;
        }
        return new(x > widest ? x - spacing : widest, y + lineHeight);
    }

    public static float GetGlyphWidth(Font font, char character, float size)
    {
        // Half of a surrogate pair has no width of its own, so measure the replacement character instead.
        if (!Rune.TryCreate(character, out var rune)) rune = Rune.ReplacementChar;
        return font.Advance(rune, size);
    }

    /// <summary>Replaces the end of a text without tags by dots if the text doesn't fit on a line of the given width.</summary>
    public static void Shorten(Text text, float maxWidth)
    {
        var content = text.Content;
        for (var length = content.Length - 1; length > 0 && CalculatePrintedSize(text).X > maxWidth; length--)
            // Don't cut an emoji in half.
            if (!char.IsLowSurrogate(content[length])) text.Content = content[..length].TrimEnd() + "...";
    }

    /// <summary>Removes the tags from a string.</summary>
    public static string? StripSymbols(string? text)
    {
        if (text == null || !text.Contains('<')) return text;
        var plain = new StringBuilder(text.Length);
        var open = -1;
        foreach (var character in text)
        {
            plain.Append(character);
            if (character == '<') open = plain.Length - 1;
            else if (character == '>' && open >= 0) (plain.Length, open) = (open, -1);
        }
        return plain.ToString();
    }

    // ---- tags

    public static string BorderText(string text) => $"<b>{text}</b>";
    public static string ColorText(Colour colour, string text) => ColorText(EncodeColor(colour), text);
    public static string ColorText(string colour, string text) => $"{ColorPre(colour)}{text}{ColorPost()}";
    public static string ColorPre(Colour colour) => ColorPre(EncodeColor(colour));
    public static string ColorPre(string colour) => $"<color=#{colour}>";
    public static string ColorPost() => "</color>";

    /// <summary>Returns red, green and blue as six hexadecimal digits.</summary>
    public static string EncodeColor(Colour colour) => DecimalToHex(ColorToInt(colour) >> 8);

    /// <summary>Returns the colour with red in the highest byte and alpha in the lowest.</summary>
    public static int ColorToInt(Colour colour) => (int)colour.ToRgba();

    /// <summary>Returns the lower 24 bits as six hexadecimal digits.</summary>
    public static string DecimalToHex(int number) => (number & 0xFFFFFF).ToString("X6");
}
