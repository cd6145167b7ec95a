using Common;
using Engine;
using KeelNetExt;

namespace Client;

/// <summary>Begins the game inside whatever hosts it: a window, a script or a test. From then on it runs in the host's frames.</summary>
public static class GameApp
{
    const string FirstScene = "Boot";

    /// <summary>
    /// Sets the engine up and asks for the first scene. Tables are read on other threads from here on, so call it before the window is
    /// opened.
    /// </summary>
    public static void Start(GameOptions options)
    {
        SetUp(options);
        Scenes.Load(FirstScene);
    }

    /// <summary>Begins to load the largest files of the first seconds, while the window is being opened.</summary>
    public static void Preload()
    {
        Resources.Preload<Texture>("sprites/logo", "sprites/stripes", "sprites/rays");
        Resources.Preload<Font>("display", "text");
        Resources.Preload<ModelData>("Character/clips", "Lobby/room", "Lobby/chest", "Lobby/robot");
    }

    /// <summary>Sets the engine up without any scene: for tools that show one thing.</summary>
    public static void SetUp(GameOptions options)
    {
        Loop.Reset(options.Time);
        Host.Current = new Host { Time = options.Time, Log = Loop.Log, GetText = LanguageManager.Instance.GetText };
        Catalogue.Preload();
        ComponentCatalogue.Add(typeof(GameApp).Assembly);
        if (options.DataFolder is { } folder)
        {
            Preferences.Current = new Preferences(GetPreferencesPath(folder, options.UserName));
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

    /// <summary>Whoever plays in a second window has settings of his own, which begin as those of this machine's user.</summary>
    static string GetPreferencesPath(string folder, string? userName)
    {
        var first = Path.Combine(folder, "preferences.json");
        if (userName == null) return first;
        var own = Path.Combine(folder, $"preferences-{Uri.EscapeDataString(userName)}.json");
        if (File.Exists(first) && !File.Exists(own)) File.Copy(first, own);
        return own;
    }
}
