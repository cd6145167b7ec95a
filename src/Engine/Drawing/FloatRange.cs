using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Engine;

/// <summary>A range from which a random number is drawn. Written as "0.5 1" in templates, or as a single number.</summary>
public readonly record struct FloatRange(float Low, float High) : IParsable<FloatRange>
{
    public static implicit operator FloatRange(float value) => new(value, value);

    public float Sample(Random random) => Low + (High - Low) * random.NextSingle();

    public static FloatRange Parse(string s, IFormatProvider? provider = null) =>
        TryParse(s, provider, out var range) ? range : throw new FormatException($"\"{s}\" is not a range: write one number or two.");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, out FloatRange result)
    {
        result = default;
        var parts = (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length is not (1 or 2) || !float.TryParse(parts[0], CultureInfo.InvariantCulture, out var low)) return false;
        var high = low;
        if (parts.Length == 2 && !float.TryParse(parts[1], CultureInfo.InvariantCulture, out high)) return false;
        result = new(low, high);
        return true;
    }
}
