using System.Numerics;
using System.Text;
using Base;
using Engine;

namespace Client;

partial class UIUtils
{
    // ---- measuring

    /// <summary>How much room a text takes with its lines as long as they are.</summary>
    public static Vector2 CalculatePrintedSize(Text text) => text.Measure(float.PositiveInfinity);

    /// <summary>How much room letters take, counted letter by letter.</summary>
    public static Vector2 CalculatePrintedSize(string? text, float lineHeight, float spacing, Font font, float size)
    {
        if (string.IsNullOrEmpty(text)) return Vector2.Zero;
        float x = 0, y = 0, widest = 0;
        foreach (var letter in StripSymbols(text)!.EnumerateRunes())
        {
            if (letter.Value == '\n')
            {
                y += lineHeight;
                widest = MathF.Max(widest, x);
                x = 0;
                continue;
            }
            var width = letter.Value < ' ' ? 0 : font.Advance(letter, size);
            if (width > 0) x += spacing + width;
        }
        return new(x > widest ? x - spacing : widest, y + lineHeight);
    }

    public static float GetGlyphWidth(Font font, char letter, float size)
    {
        // Some letters take two characters, of which neither has a width of its own.
        if (!Rune.TryCreate(letter, out var rune)) rune = Rune.ReplacementChar;
        return font.Advance(rune, size);
    }

    /// <summary>A text without its tags.</summary>
    public static string? StripSymbols(string? text)
    {
        if (text == null || !text.Contains('<')) return text;
        var plain = new StringBuilder(text.Length);
        var open = -1;
        foreach (var letter in text)
        {
            plain.Append(letter);
            if (letter == '<') open = plain.Length - 1;
            else if (letter == '>' && open >= 0) (plain.Length, open) = (open, -1);
        }
        return plain.ToString();
    }

    // ---- tags

    public static string BorderText(string text) => $"<b>{text}</b>";
    public static string ColorText(Colour color, string text) => ColorText(EncodeColor(color), text);
    public static string ColorText(string color, string text) => $"{ColorPre(color)}{text}{ColorPost()}";
    public static string ColorPre(Colour color) => ColorPre(EncodeColor(color));
    public static string ColorPre(string color) => $"<color=#{color}>";
    public static string ColorPost() => "</color>";

    /// <summary>Red, green and blue as six digits.</summary>
    public static string EncodeColor(Colour color) => DecimalToHex(ColorToInt(color) >> 8);

    /// <summary>Red in the highest byte, alpha in the lowest.</summary>
    public static int ColorToInt(Colour color) => (int)color.ToRgba();

    /// <summary>The lower 24 bits as six digits.</summary>
    public static string DecimalToHex(int number) => (number & 0xFFFFFF).ToString("X6");
}
