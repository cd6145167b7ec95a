namespace Common;

/// <summary>Random numbers from the <see cref="Host"/> of the current thread.</summary>
public static class RandomUtils
{
    const int Steps = 1000000;

    /// <summary>Returns an integer that is at least 0 and below <see cref="int.MaxValue"/>.</summary>
    public static int Random() => Host.Current.Random.Next();

    /// <summary>Returns an integer from start to below end. An empty range is logged as an error and returns start.</summary>
    public static int Range(int start, int end)
    {
        if (start < end) return Host.Current.Random.Next(start, end);
        LogUtils.Error($"RandomUtils Range error, start:{start} end:{end} val:{start}");
        return start;
    }

    /// <summary>Returns a number from start to below end, in steps of a millionth of the range.</summary>
    public static float Range(float start, float end) =>
        end - start < Const.Epsilon ? start : start + (end - start) * Range(0, Steps) / Steps;

    /// <summary>Returns a random element of a list, which must not be empty.</summary>
    public static T Pick<T>(IReadOnlyList<T> list) => list[Range(0, list.Count)];
}
