/*
 * Rewrites a label with the current server's translated name on being enabled and after each
 * settings or server change, and opens the server list on a click.
 */
using Engine;

namespace Client;

/// <summary>The name of the selected server. A click opens the server list.</summary>
public sealed class SelectServerMsg : Component
{
    public Button myBtn;
    public Text myServerText;

    protected override void WhenCreated() => myBtn.Clicked += static () => WindowManager.Instance.Popup(WindowName.SERVER_LIST_PANEL);

    protected override void WhenEnabled()
    {
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), Refresh);
        this.Listen(ChannelManager.Instance, nameof(ChannelManager.OnServerChanged), Refresh);
        Refresh();
    }

    void Refresh()
    {
        // Until the channel manager is initialised, the label keeps its old text.
        if (ChannelManager.Instance.IsInit)
            myServerText.Content = LanguageManager.Instance.GetText(ChannelManager.Instance.CurrentServer.name);
    }
}
