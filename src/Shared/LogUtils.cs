namespace Common;

/// <summary>Log of the shared code and the client. Info messages are only written to the console with --verbose.</summary>
public static class LogUtils
{
    public static void Info(object? message) => Host.Current.Log.Info(message?.ToString() ?? "");
    public static void Error(object? message) => Host.Current.Log.Error(message?.ToString() ?? "");
}
