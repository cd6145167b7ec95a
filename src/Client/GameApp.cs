using Common;
using Engine;
using KeelNetExt;

namespace Client;

/// <summary>Starts the game. Its host (a window, a script or a test) then runs it frame by frame.</summary>
public static class GameApp
{
    const string FirstScene = "Boot";

    /// <summary>
    /// Sets up the engine and requests the first scene. Config tables start loading on background threads, so call this before opening the
    /// window.
    /// </summary>
    public static void Start(GameOptions options)
    {
        SetUp(options);
        Scenes.Load(FirstScene);
    }

    /// <summary>Starts loading the largest assets of the first scenes in the background, while the window opens.</summary>
    public static void Preload()
    {
        Resources.Preload<Texture>("sprites/logo", "sprites/stripes", "sprites/rays");
        Resources.Preload<Font>("display", "text");
        Resources.Preload<ModelData>("Character/clips", "Lobby/room", "Lobby/chest", "Lobby/robot");
    }

    /// <summary>Sets up the engine without loading a scene, for tools that choose what to show.</summary>
    public static void SetUp(GameOptions options)
    {
        Loop.Reset(options.Time);
        Host.Current = new Host { Time = options.Time, Log = Loop.Log, GetText = LanguageManager.Instance.GetText };
        Catalogue.Preload();
        ComponentCatalogue.Add(typeof(GameApp).Assembly);
        if (options.DataFolder is { } folder)
        {
            Preferences.Current = LoadPreferences(folder, options.UserName);
            PasswordStore.Folder = Path.Combine(folder, "accounts");
        }
        if (!Preferences.Current.Has(SettingManager.LANGUAGE)) SettingManager.Instance.Language = LanguageManager.DeviceLanguage;
        if (options.Network is { } network)
        {
            var runner = new Runner(new KcpTransport(options.Time, network));
            (Runner.Instance, Runner.KcpInstance) = (runner, runner);
        }
        ChannelManager.PracticePort = options.PracticePort;
        ChannelManager.ServerOverride = options.Server;
        DeviceManager.UserName = options.UserName;
        EditorDebug.IsOn = options.ShowMapMarks;
    }

    /// <summary>Loads the preferences. Each named user has a separate file, whose initial values are those of the default file.</summary>
    static Preferences LoadPreferences(string folder, string? userName)
    {
        var defaultFile = Path.Combine(folder, "preferences.json");
        if (userName == null) return new Preferences(defaultFile);
        return new Preferences(Path.Combine(folder, $"preferences-{Uri.EscapeDataString(userName)}.json"), initialFile: defaultFile);
    }
}
