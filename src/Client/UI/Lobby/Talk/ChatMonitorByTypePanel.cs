using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The last messages of a chat channel, the newest at the bottom.</summary>
public sealed class ChatMonitorByTypePanel : PlayerUIBase
{
    public ChatChannelType myChannel;

    /// <summary>Hidden while nobody has said anything.</summary>
    public SceneObject myContainer;

    /// <summary>A line for each message, from the top.</summary>
    public List<Text> myLines;
    public Colour mySelfColor = Colour.White, myOthersColor = Colour.White;

    uint Channel => ChatChannelManager.GenerateChannelId(myChannel, 0);

    protected override void WhenCreated() => this.Listen(ChatManager.Instance, nameof(ChatManager.OnMessageUpdate), MessageUpdateHandler);

    protected override void HandlePlayerUpdate() => Refresh();

    void MessageUpdateHandler(uint channel, List<ChatMessageInfo?> messages)
    {
        if (channel == Channel) Refresh();
    }

    public void Refresh()
    {
        ChatMessageInfo[] last = [.. ChatManager.Instance.GetMessages(Channel).OfType<ChatMessageInfo>().TakeLast(myLines.Count)];
        myContainer.Active = last.Length > 0;
        for (var i = 0; i < myLines.Count; i++) myLines[i].Content = i < last.Length ? FormatMessage(last[i]) : "";
    }

    string FormatMessage(ChatMessageInfo message)
    {
        var colour = message.PlayerId == MeManager.MainPlayer?.Id ? mySelfColor : myOthersColor;
        // Players write the words, so tags in them must not count.
        var words = RichText.Escape(ChatManager.Instance.ParseMessage(message.Content).DisplayText);
        return $"<color={colour}>{DisplayName.Of(message.Name)}</color> {words}";
    }
}
