using Engine;

namespace Client;

/// <summary>A button that opens the download page of the new version.</summary>
public sealed class UpdateGameBtn : Component
{
    public Button myButton;

    protected override void WhenStarted() => myButton.Clicked += () => WebPage.Open(ChannelManager.Instance.CurrentServer.updateURL);
}
