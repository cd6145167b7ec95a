using System.Collections.Concurrent;
using System.Text.Json;
using Base;
using Client;
using Engine;
using Server;

namespace App;

/// <summary>The game in its window, or played by a script.</summary>
static class GameCommand
{
    public static int Run(Options options)
    {
        if (options["script"] is { } script) return options.Has("realtime") ? Play(options) : ScriptedGame.Run(options, script);
        return GameWindow.IsDisplayAvailable() ? Play(options) : PlayTour(options);
    }

    /// <summary>Where nobody could see a window, a tour shows the game in pictures.</summary>
    static int PlayTour(Options options)
    {
        var pictures = Path.GetFullPath(options["pictures"] ?? "out/pictures");
        Console.WriteLine("There is no screen here. A tour plays the game and takes pictures; wait a moment.");
        var status = ScriptedGame.Run(options, Path.Combine(ContentFolder.Path, "Samples", "tour.txt"), pictures);
        Console.WriteLine($"The pictures are in {pictures}.");
        return status;
    }

    /// <summary>On the real clock and over real sockets.</summary>
    static int Play(Options options)
    {
        GameApp.Preload();
        var only = ParseServer(options);
        var own = ServeCommand.GetServerOptions(options);
        if (options.Has("master") || options.Has("marks"))
        {
            // The player's account is known only when the game has begun; the server reads the list at each login.
            var masters = new ConcurrentBag<string>(own.GameMasters);
            DeviceManager.OnLogin += account => masters.Add(JsonSerializer.Deserialize<AccountData>(account)!.UserName);
            own = own with { GameMasters = masters };
        }
        using var server = only == null ? new LocalServer(own) : null;
        var data = options["data"] ?? ServerOptions.UserDataFolder;
        GameApp.Start(new GameOptions
        {
            DataFolder = data, UserName = options["user"], ShowMapMarks = options.Has("marks"),
            Server = only, PracticePort = () => server?.FindPort() ?? 0,
        });

        EnsureWritable(data);
        if (only == null) EnsureWritable(own.DataFolder);

        using var host = Open(options);
        host.Run();
        return host.Close();
    }

    static void EnsureWritable(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var file = Path.Combine(folder, Path.GetRandomFileName());
            using var trial = new FileStream(file, FileMode.CreateNew, FileAccess.Write, FileShare.None, 1, FileOptions.DeleteOnClose);
            trial.WriteByte(0);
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
        if (options["server"] is not { } place) return null;
        var server = ServerConfig.FromAddress(place) ?? throw new OptionException($"--server is written as HOST:PORT, not {place}.");
        return server with { id = -1 };
    }
}
