/*
 * Looks up the current server's name as a translation key on being enabled and after each settings
 * or server change.
 */
using Engine;

namespace Client;

/// <summary>Shows the name of the chosen server.</summary>
public sealed class ServerNameText : Component
{
    public Text myText;

    protected override void WhenEnabled()
    {
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), Refresh);
        this.Listen(ChannelManager.Instance, nameof(ChannelManager.OnServerChanged), Refresh);
        Refresh();
    }

    void Refresh()
    {
        // Without an initialised channel manager, the text stays as it is.
        if (ChannelManager.Instance.IsInit) myText.Content = LanguageManager.Instance.GetText(ChannelManager.Instance.CurrentServer.name);
    }
}
