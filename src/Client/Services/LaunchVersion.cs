using Common;
using Engine;

namespace Client;

/// <summary>Shows the versions of client and server.</summary>
public sealed class LaunchVersion : Component
{
    public Text myText;

    string? shownVersion;

    public static LaunchVersion? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        // Forces an update, because the text depends on the language.
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), () => { shownVersion = null; });
    }

    protected override void WhenDestroyed() => Instance = null;

    protected override void EachFrame()
    {
        if (ChannelManager.Instance is not { IsInit: true, Version: var server } || server == shownVersion) return;
        shownVersion = server;
        myText.Content = LanguageManager.Instance.FormatText("versions", VersionManager.Instance.Version, server);
    }
}
