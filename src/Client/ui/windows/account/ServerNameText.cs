using Engine;

namespace Client;

/// <summary>Shows the name of the chosen server.</summary>
public sealed class ServerNameText : Component
{
    public Text myText;

    protected override void WhenEnabled()
    {
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), Refresh);
        Refresh(SettingManager.SERVER);
    }

    void Refresh(string key)
    {
        if (key == SettingManager.SERVER && ChannelManager.Instance is { IsInit: true } channel) myText.Content = channel.CurrentServer.name;
    }
}
