using Common;

namespace Client;

/// <summary>Runs code that may fail. Exceptions are logged, and the caller continues.</summary>
static class SafeInvoke
{
    /// <summary>Raises an event so that a failing listener affects neither the other listeners nor the caller.</summary>
    /// <param name="eventName">The name of the event in the log, if the exception alone doesn't show it.</param>
    public static void Raise<T>(T? listeners, Action<T> invoke, string? eventName = null) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners)) Run(() => invoke(listener), eventName);
    }

    public static void Run(Action action, string? eventName = null)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            LogUtils.Error(eventName == null ? error : $"{eventName} exception, e: \n{error}");
        }
    }
}
