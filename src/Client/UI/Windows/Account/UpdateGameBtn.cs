using Engine;

namespace Client;

/// <summary>Opens the page where the new version is.</summary>
public sealed class UpdateGameBtn : Component
{
    public Button myButton;

    protected override void WhenStarted() => myButton.Clicked += () => WebPage.Open(ChannelManager.Instance.CurrentServer.updateURL);
}
