using Common;

namespace Client;

/// <summary>Calls what others have handed over: if it fails, the log tells, and the caller goes on.</summary>
static class Guarded
{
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
