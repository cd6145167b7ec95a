using Server;

namespace App;

/// <summary>
/// The practice server that the game brings along. When another window has one for the same data, the player joins that, and takes over
/// when it is gone.
/// </summary>
sealed class LocalServer : IDisposable
{
    readonly ServerOptions options;
    Task<PracticeServer?> own;

    /// <summary>Begins to start the server beside everything else.</summary>
    public LocalServer(ServerOptions options)
    {
        this.options = options;
        own = Task.Run(Start);
    }

    /// <summary>The port of the server that runs; 0 when there is none.</summary>
    public int FindPort()
    {
        if (own.Result == null) own = Task.Run(Start);
        return own.Result?.Address.Port ?? PracticeServer.PortOf(options.DataFolder);
    }

    public void Dispose() => own.Result?.Dispose();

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
