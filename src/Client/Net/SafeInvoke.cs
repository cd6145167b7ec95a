using Common;

namespace Client;

/// <summary>Calls what others have handed over: if it fails, the log tells, and the caller goes on.</summary>
static class SafeInvoke
{
    /// <summary>Tells all who listen to an event. One who fails keeps it from nobody else, nor from who raised it.</summary>
    /// <param name="what">Names the event in the log, if it isn't enough to see who has failed.</param>
    public static void Raise<T>(T? listeners, Action<T> tell, string? what = null) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners)) Run(() => tell(listener), what);
    }

    public static void Run(Action action, string? what = null)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            LogUtils.Error(what == null ? error : $"{what} exception, e: \n{error}");
        }
    }
}
