using Server;

namespace App;

/// <summary>
/// The practice server that the game brings along. When another window has one for the same data, the player joins that, and takes over
/// when it is gone.
/// </summary>
sealed class LocalServer : IDisposable
{
    /// <summary>
    /// So many seconds somebody has to start anew a server that stood alone. The game would take its data, and he and all his friends
    /// couldn't go on.
    /// </summary>
    const int Restart = 8;

    /// <summary>
    /// Who asks again within so many seconds still looks for the same server. On Windows each look takes two: a link is refused no sooner.
    /// </summary>
    const int Pause = 3;

    readonly ServerOptions options;
    long lastRequestTime, firstRequestTime;
    Task<PracticeServer?> serverTask;

    /// <summary>Begins to start the server beside everything else.</summary>
    public LocalServer(ServerOptions options)
    {
        this.options = options;
        serverTask = Task.Run(Start);
    }

    /// <summary>The port of the server that runs; 0 when there is none.</summary>
    public int FindPort()
    {
        if (serverTask.Result == null && !IsRestartExpected()) serverTask = Task.Run(Start);
        return serverTask.Result?.Address.Port ?? DataFolderLock.ReadPort(options.DataFolder);
    }

    bool IsRestartExpected()
    {
        if (!DataFolderLock.WasDedicated(options.DataFolder)) return false;
        var now = options.Time.GetTimestamp();
        if (options.Time.GetElapsedTime(lastRequestTime, now).TotalSeconds > Pause) firstRequestTime = now;
        lastRequestTime = now;
        return options.Time.GetElapsedTime(firstRequestTime, now).TotalSeconds < Restart;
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
            options.Log.Info($"This window has no server of its own: {error.Message}");
        }
        catch (Exception error)
        {
            options.Log.Error($"The practice server can't start: {error.Message}");
        }
        return null;
    }
}
