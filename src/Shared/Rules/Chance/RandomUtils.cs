namespace Common;

/// <summary>Random numbers of this thread's host.</summary>
public static class RandomUtils
{
    const int Steps = 1000000;

    /// <summary>A number from 0 to below the largest integer.</summary>
    public static int Random() => Host.Current.Random.Next();

    /// <summary>An integer from start to below end. An empty range is logged and gives start.</summary>
    public static int Range(int start, int end)
    {
        if (start < end) return Host.Current.Random.Next(start, end);
        LogUtils.Error($"RandomUtils Range error, start:{start} end:{end} val:{start}");
        return start;
    }

    /// <summary>One of a million evenly spread numbers from start to below end.</summary>
    public static float Range(float start, float end) =>
        end - start < Const.Epsilon ? start : start + (end - start) * Range(0, Steps) / Steps;

    /// <summary>One thing of a list that holds any.</summary>
    public static T Pick<T>(IReadOnlyList<T> list) => list[Range(0, list.Count)];
}
