using Server;

namespace App;

/// <summary>
/// The practice server that comes with the game. If another window already runs a server for the same data, the player joins that server.
/// This window starts its own when the other one is gone.
/// </summary>
sealed class LocalServer : IDisposable
{
    /// <summary>
    /// How many seconds the game waits for a dedicated server to be restarted. If the game took over the data earlier, nobody on that
    /// server could continue.
    /// </summary>
    const int RestartWaitSeconds = 8;

    /// <summary>
    /// Requests that are at most this many seconds apart belong to the same search for a server. On Windows each attempt takes two seconds,
    /// because a refused connection isn't reported any sooner.
    /// </summary>
    const int MaxRequestGapSeconds = 3;

    readonly ServerOptions options;
    Exception? failure;
    long lastRequestTime, firstRequestTime;
    Task<PracticeServer?> serverTask;

    /// <summary>Starts the server in the background.</summary>
    public LocalServer(ServerOptions options)
    {
        this.options = options;
        serverTask = Task.Run(Start);
    }

    /// <summary>Waits until the server runs, or has found another one.</summary>
    /// <exception cref="StartException">The server can't start, so the player couldn't log in.</exception>
    public void EnsureStarted()
    {
        serverTask.Wait();
        if (failure != null) throw new StartException("start_no_server", failure.Message);
    }

    /// <summary>
    /// Returns the port of this window's own server, or else of the last server that used the same data, even if that has stopped. Returns
    /// 0 if there is none.
    /// </summary>
    public int FindPort()
    {
        if (serverTask.Result == null && !IsRestartExpected()) serverTask = Task.Run(Start);
        return serverTask.Result?.Address.Port ?? DataFolderLock.ReadPort(options.DataFolder);
    }

    bool IsRestartExpected()
    {
        if (!DataFolderLock.WasDedicated(options.DataFolder)) return false;
        var now = options.Time.GetTimestamp();
        if (options.Time.GetElapsedTime(lastRequestTime, now).TotalSeconds > MaxRequestGapSeconds) firstRequestTime = now;
        lastRequestTime = now;
        return options.Time.GetElapsedTime(firstRequestTime, now).TotalSeconds < RestartWaitSeconds;
    }

    public void Dispose() => serverTask.Result?.Dispose();

    PracticeServer? Start()
    {
        try
        {
            return PracticeServer.Start(options);
        }
        catch (DataInUseException error)
        {
            options.Log.Info($"This window doesn't start its own server. {error.Message}");
        }
        catch (Exception error)
        {
            failure = error;
            options.Log.Error($"The practice server can't start: {error.Message}");
        }
        return null;
    }
}
