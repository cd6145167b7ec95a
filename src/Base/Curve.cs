using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Base;

/// <summary>A keyframe of a curve, with the curve's slope before it (In) and after it (Out).</summary>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>A curve through keyframes. Before the first and after the last keyframe, its value is constant.</summary>
/// <remarks>
/// Text format: values at equal intervals from 0 to 1 ("0.4 1 0"), or time:value pairs ("0:0.4 0.2:1 0.5:0"). Curves read from text are
/// straight between their points.
/// </remarks>
public sealed class Curve : IParsable<Curve>
{
    readonly CurveKey[] keys;

    public Curve(params IEnumerable<CurveKey> keys) => this.keys = [.. keys.OrderBy(key => key.Time)];

    public static Curve Line(float fromTime, float fromValue, float toTime, float toValue)
    {
        var slope = toTime > fromTime ? (toValue - fromValue) / (toTime - fromTime) : 0;
        return new Curve(new CurveKey(fromTime, fromValue, slope, slope), new CurveKey(toTime, toValue, slope, slope));
    }

    /// <summary>Returns a curve with straight lines between the points. The slopes of the points are ignored.</summary>
    public static Curve Linear(params ReadOnlySpan<CurveKey> points)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < points.Length; i++)
            keys[i] = points[i] with { In = Slope(points, i - 1), Out = Slope(points, i) };
        return new Curve(keys);

        static float Slope(ReadOnlySpan<CurveKey> points, int from)
        {
            if (from < 0 || from + 1 >= points.Length) return 0;
            var (a, b) = (points[from], points[from + 1]);
            return b.Time <= a.Time ? 0 : (b.Value - a.Value) / (b.Time - a.Time);
        }
    }

    /// <summary>
    /// Returns a smooth curve that never overshoots its points: it is flat at both ends and wherever it changes direction.
    /// </summary>
    public static Curve Smooth(params ReadOnlySpan<CurveKey> points)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var slope = 0f;
            if (i > 0 && i < points.Length - 1)
            {
                var before = (points[i].Value - points[i - 1].Value) / MathF.Max(points[i].Time - points[i - 1].Time, 1e-6f);
                var after = (points[i + 1].Value - points[i].Value) / MathF.Max(points[i + 1].Time - points[i].Time, 1e-6f);
                if (before * after > 0) slope = 2 * before * after / (before + after);
            }
            keys[i] = points[i] with { In = slope, Out = slope };
        }
        return new Curve(keys);
    }

    public static Curve Parse(string s, IFormatProvider? provider = null) => TryParse(s, provider, out var curve) ? curve
        : throw new FormatException($"\"{s}\" is not a curve: write values (0 1 0) or times with values (0:0 0.3:1 1:0).");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, [MaybeNullWhen(false)] out Curve result)
    {
        result = null;
        var parts = (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 0) return false;
        var points = new CurveKey[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            var colon = parts[i].IndexOf(':');
            var time = i / Math.Max(parts.Length - 1f, 1);
            if (colon >= 0 && !float.TryParse(parts[i].AsSpan(0, colon), CultureInfo.InvariantCulture, out time)) return false;
            if (!float.TryParse(parts[i].AsSpan(colon + 1), CultureInfo.InvariantCulture, out var value)) return false;
            points[i] = new(time, value);
        }
        result = Linear(points);
        return true;
    }

    public IReadOnlyList<CurveKey> Keys => keys;
    public float Length => keys.Length == 0 ? 0 : keys[^1].Time;

    public float Evaluate(float time)
    {
        if (keys.Length == 0) return 0;
        if (!(time > keys[0].Time)) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;
        var next = 1;
        while (keys[next].Time <= time) next++;
        var (a, b) = (keys[next - 1], keys[next]);
        var length = b.Time - a.Time;
        var t = (time - a.Time) / length;
        var (t2, t3) = (t * t, t * t * t);
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.Out
            + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * length * b.In;
    }
}
