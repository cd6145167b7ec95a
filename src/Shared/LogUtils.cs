namespace Common;

/// <summary>The log of the shared code and the client's. What only tells what goes on is written with --verbose.</summary>
public static class LogUtils
{
    public static void Info(object? message) => Host.Current.Log.Info(message?.ToString() ?? "");
    public static void Error(object? message) => Host.Current.Log.Error(message?.ToString() ?? "");
}
