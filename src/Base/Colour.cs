/*
 * Holds a colour as four floats and converts it from and to text and packed 32-bit values. Parse
 * and both IParsable methods go through TryParse, which picks the hexadecimal or the numeric form
 * by the leading "#". Packed values have 8 bits per channel, so converting to them rounds.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Base;

/// <summary>A gamma-encoded (not linear) RGBA colour, each channel from 0 to 1.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1) : IParsable<Colour>
{
    public static readonly Colour White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0);

    /// <summary>Parses "#RRGGBB", "#RRGGBBAA", or three or four numbers from 0 to 1 separated by spaces.</summary>
    public static Colour Parse(string text) => TryParse(text, out var colour) ? colour
        : throw new FormatException($"\"{text}\" is not a colour: write #RRGGBB, #RRGGBBAA or numbers from 0 to 1.");

    public static bool TryParse(ReadOnlySpan<char> text, out Colour colour)
    {
        text = text.Trim();
        return text.StartsWith("#") ? TryParseHex(text[1..], out colour) : TryParseParts(text, out colour);
    }

    static bool TryParseHex(ReadOnlySpan<char> digits, out Colour colour)
    {
        colour = White;
        if (digits.Length is not (6 or 8)) return false;
        // This number style accepts neither signs nor spaces, so only hexadecimal digits pass.
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits)) return false;
        // Six digits lack alpha, so they move up a byte and get an opaque one: FF8000 becomes
        // FF8000FF.
        colour = FromRgba(digits.Length == 6 ? bits << 8 | 255 : bits);
        return true;
    }

    static bool TryParseParts(ReadOnlySpan<char> text, out Colour colour)
    {
        colour = White;
        // Alpha stays 1 if only three numbers follow.
        Span<float> parts = [1, 1, 1, 1];
        var count = 0;
        foreach (var range in text.Split(' '))
        {
            var part = text[range];
            // Several spaces in a row produce empty parts.
            if (part.IsEmpty) continue;
            // The count is tested first, so a fifth number fails instead of being written past the
            // end of the span.
            if (count == 4 || !float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out parts[count])) return false;
            count++;
        }
        colour = new(parts[0], parts[1], parts[2], parts[3]);
        return count >= 3;
    }

    static Colour IParsable<Colour>.Parse(string s, IFormatProvider? provider) => Parse(s);
    /// <summary>
    /// A null string becomes an empty span, which has no numbers and so returns false. The provider
    /// is ignored, as parsing is culture-invariant.
    /// </summary>
    static bool IParsable<Colour>.TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, out Colour result) =>
        TryParse(s, out result);

    /// <summary>Red in the highest byte, alpha in the lowest.</summary>
    public static Colour FromRgba(uint rgba) => new(ToChannel(rgba >> 24), ToChannel(rgba >> 16), ToChannel(rgba >> 8), ToChannel(rgba));

    /// <summary>Red in the highest byte, alpha in the lowest.</summary>
    public uint ToRgba() => ToByte(R) << 24 | ToByte(G) << 16 | ToByte(B) << 8 | ToByte(A);

    public Colour WithAlpha(float alpha) => this with { A = alpha };

    public static Colour operator *(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>
    /// The amount isn't clamped, so values outside 0 to 1 extrapolate.
    /// </summary>
    public static Colour Lerp(Colour from, Colour to, float amount) => new(
        float.Lerp(from.R, to.R, amount), float.Lerp(from.G, to.G, amount),
        float.Lerp(from.B, to.B, amount), float.Lerp(from.A, to.A, amount));

    /// <summary>
    /// Writes eight digits, including alpha, which Parse can read back.
    /// </summary>
    public override string ToString() => $"#{ToRgba():X8}";

    /// <summary>
    /// The mask drops the higher channels that a shift leaves in place.
    /// </summary>
    static float ToChannel(uint bits) => (bits & 255) / 255f;
    /// <summary>
    /// Clamping keeps a channel above 1 from spilling into its neighbour's byte. Rounding makes
    /// bytes survive a round trip through ToChannel.
    /// </summary>
    static uint ToByte(float channel) => (uint)MathF.Round(Math.Clamp(channel, 0, 1) * 255);
}
