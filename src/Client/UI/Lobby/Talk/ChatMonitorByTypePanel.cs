using Common;
using Engine;

namespace Client;

/// <summary>The messages of a chat channel, with the newest one at the bottom.</summary>
public sealed class ChatMonitorByTypePanel : PlayerUIBase
{
    public FreeSizeScrollRect myScrollRect;
    public ChatChannelType myChannel;

    /// <summary>Hidden while there are no messages.</summary>
    public SceneObject myContainer;

    uint Channel => ChatChannelManager.GenerateChannelId(myChannel, 0);

    protected override void WhenCreated()
    {
        myScrollRect.OnFillData += (row, index) => row.Get<ChatMessageUnit>()!.Fill(Channel, index);
        this.Listen(ChatManager.Instance, nameof(ChatManager.OnMessageUpdate), MessageUpdateHandler);
    }

    protected override void HandlePlayerUpdate() => Refresh();

    void MessageUpdateHandler(uint channel, List<ChatMessageInfo?> messages)
    {
        if (channel == Channel) Refresh();
    }

    public void Refresh()
    {
        var count = ChatManager.Instance.GetMessages(Channel).Count;
        myContainer.Active = count > 0;
        myScrollRect.Init(count);
    }
}
