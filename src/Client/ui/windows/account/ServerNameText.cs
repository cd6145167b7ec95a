using Engine;

namespace Client;

/// <summary>Shows the name of the chosen server.</summary>
public sealed class ServerNameText : Component
{
    public Text myText;

    protected override void WhenEnabled()
    {
        SettingManager.Instance.OnSettingChanged += Refresh;
        Refresh(SettingManager.SERVER);
    }

    protected override void WhenDisabled() => SettingManager.Instance.OnSettingChanged -= Refresh;

    void Refresh(string key)
    {
        if (key == SettingManager.SERVER && ChannelManager.Instance is { IsInit: true } channel) myText.Content = channel.CurrentServer.name;
    }
}
