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
        for (var i = 0; i < myLines.Count; i++) myLines[i].Content = i < messages.Length ? FormatMessage(messages[i], myLines[i]) : "";
    }

    /// <summary>Returns the name and the words of a player, shortened to the width of a line.</summary>
    string FormatMessage(ChatMessageInfo message, Text line)
    {
        var colour = message.PlayerId == MeManager.MainPlayer?.Id ? mySelfColor : myOthersColor;
        var words = ChatManager.Instance.ParseMessage(message.Content).DisplayText;
        var maxWidth = line.Obj.Area!.Width / line.ShrinkTo;
        for (var length = words.Length; ; length--)
        {
            // Don't cut an emoji in half.
            if (length is > 0 && length < words.Length && char.IsHighSurrogate(words[length - 1])) continue;
            var visible = length == words.Length ? words : words[..length].TrimEnd() + " ...";
            // Escape the tags, because the text comes from players.
            var content = $"<color={colour}>{DisplayName.Of(message.Name)}</color> {RichText.Escape(visible)}";
            if (length == 0 || line.Measure(content).X <= maxWidth) return content;
        }
    }
}
