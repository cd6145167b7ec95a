using Common;

namespace Client;

/// <summary>Calls what others have handed over: if it fails, the log tells, and the caller goes on.</summary>
static class Guarded
{
    /// <summary>Tells all who listen to an event. One who fails keeps it from nobody else, nor from who raised it.</summary>
    public static void Tell<T>(T? listeners, Action<T> tell) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners)) Run(() => tell(listener));
    }

    public static void Run(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            LogUtils.Error(error);
        }
    }
}
