namespace Base;

/// <summary>A point of a curve, with the slopes at which the curve arrives and leaves.</summary>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>A smooth line through points. Before the first and after the last point it keeps their values.</summary>
public sealed class Curve
{
    readonly CurveKey[] keys;

    public Curve(params IEnumerable<CurveKey> keys) => this.keys = [.. keys.OrderBy(key => key.Time)];

    public static Curve Line(float fromTime, float fromValue, float toTime, float toValue)
    {
        var slope = toTime > fromTime ? (toValue - fromValue) / (toTime - fromTime) : 0;
        return new Curve(new CurveKey(fromTime, fromValue, slope, slope), new CurveKey(toTime, toValue, slope, slope));
    }

    /// <summary>Straight lines through values that are evenly spread over the times from 0 to 1.</summary>
    public static Curve Even(params ReadOnlySpan<float> values)
    {
        var keys = new CurveKey[values.Length];
        var steps = values.Length - 1;
        for (var i = 0; i < values.Length; i++)
            keys[i] = new CurveKey(steps > 0 ? (float)i / steps : 0, values[i],
                i > 0 ? (values[i] - values[i - 1]) * steps : 0, i < steps ? (values[i + 1] - values[i]) * steps : 0);
        return new Curve(keys);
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
