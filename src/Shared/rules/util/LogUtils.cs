using System.Diagnostics;

namespace Common;

/// <summary>The log of the shared code. Everything but errors is written only by builds that define VERBOSE_LOG.</summary>
public static class LogUtils
{
    [Conditional("VERBOSE_LOG")] public static void Debug(object? message) => Host.Current.Log.Info($"{message}");
    [Conditional("VERBOSE_LOG")] public static void Info(object? message) => Host.Current.Log.Info($"{message}");
    [Conditional("VERBOSE_LOG")] public static void Warn(object? message) => Host.Current.Log.Warning($"{message}");
    public static void Error(object? message) => Host.Current.Log.Error($"{message}");
}
