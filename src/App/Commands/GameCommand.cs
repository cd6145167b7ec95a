using System.Collections.Concurrent;
using System.Text.Json;
using Base;
using Client;
using Engine;
using Server;

namespace App;

/// <summary>The command that runs the game, in a window or from a script.</summary>
static class GameCommand
{
    public static int Run(Options options)
    {
        if (options["script"] is { } script) return options.Has("realtime") ? Play(options) : ScriptedGame.Run(options, script);
        return GameWindow.IsDisplayAvailable() ? Play(options) : PlayTour(options);
    }

    /// <summary>Without a display, plays a scripted tour of the game and saves screenshots of it.</summary>
    static int PlayTour(Options options)
    {
        var folder = Path.GetFullPath("out/pictures");
        Console.WriteLine("There is no display, so the game plays a scripted tour and saves screenshots. This takes a moment.");
        var status = ScriptedGame.Run(options, Path.Combine(ContentFolder.Path, "Samples", "tour.txt"), folder);
        Console.WriteLine($"The screenshots are in {folder}.");
        return status;
    }

    /// <summary>Runs the game in real time and over real sockets.</summary>
    static int Play(Options options)
    {
        GameApp.Preload();
        var remoteServer = ParseServer(options);
        var serverOptions = ServeCommand.GetServerOptions(options);
        if (options.Has("master") || options.Has("marks"))
        {
            // The player's account is known only after the game has started, so add it then. The server reads this list at each login.
            var masters = new ConcurrentBag<string>(serverOptions.GameMasters);
            DeviceManager.OnLogin += account => masters.Add(JsonSerializer.Deserialize<AccountData>(account)!.UserName);
            serverOptions = serverOptions with { GameMasters = masters };
        }
        using var server = remoteServer == null ? new LocalServer(serverOptions) : null;
        var dataFolder = options["data"] ?? ServerOptions.UserDataFolder;
        GameApp.Start(new GameOptions
        {
            DataFolder = dataFolder, UserName = options["user"], ShowMapMarks = options.Has("marks"),
            Server = remoteServer, PracticePort = () => server?.FindPort() ?? 0,
        });

        EnsureWritable(dataFolder);
        if (remoteServer == null) EnsureWritable(serverOptions.DataFolder);
        server?.EnsureStarted();

        using var host = Open(options);
        var isDamaged = false;
        Scenes.LoadFailed += () =>
        {
            // Without the next scene, the player would look at the splash screen for ever.
            isDamaged = true;
            Loop.Quit();
        };
        host.Run();
        var status = host.Close();
        return isDamaged ? throw new StartException("start_damaged") : status;
    }

    static void EnsureWritable(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var file = Path.Combine(folder, Path.GetRandomFileName());
            using var stream = new FileStream(file, FileMode.CreateNew, FileAccess.Write, FileShare.None, 1, FileOptions.DeleteOnClose);
            stream.WriteByte(0);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new StartException("start_no_data", Path.GetFullPath(folder));
        }
    }

    static WindowHost Open(Options options)
    {
        try
        {
            return new WindowHost(options, options["script"]);
        }
        catch (WindowException error)
        {
            Loop.Log.Error(error.Message);
            throw new StartException("start_no_graphics");
        }
    }

    static ServerConfig? ParseServer(Options options)
    {
        if (options["server"] is not { } address) return null;
        var server = ServerConfig.FromAddress(address) ?? throw new OptionException($"--server needs HOST:PORT, not {address}.");
        return server with { id = -1 };
    }
}
