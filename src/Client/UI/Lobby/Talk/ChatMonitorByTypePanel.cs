using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The last messages of a chat channel, the newest at the bottom.</summary>
public sealed class ChatMonitorByTypePanel : PlayerUIBase
{
    public ChatChannelType myChannel;

    /// <summary>Hidden while there are no messages.</summary>
    public SceneObject myContainer;

    /// <summary>One line for each message, from top to bottom.</summary>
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
        ChatMessageInfo[] messages = [.. ChatManager.Instance.GetMessages(Channel).OfType<ChatMessageInfo>().TakeLast(myLines.Count)];
        myContainer.Active = messages.Length > 0;
        for (var i = 0; i < myLines.Count; i++) myLines[i].Content = i < messages.Length ? FormatMessage(messages[i]) : "";
    }

    string FormatMessage(ChatMessageInfo message)
    {
        var colour = message.PlayerId == MeManager.MainPlayer?.Id ? mySelfColor : myOthersColor;
        // Escape the tags, because the text comes from players.
        var text = RichText.Escape(ChatManager.Instance.ParseMessage(message.Content).DisplayText);
        return $"<color={colour}>{DisplayName.Of(message.Name)}</color> {text}";
    }
}
