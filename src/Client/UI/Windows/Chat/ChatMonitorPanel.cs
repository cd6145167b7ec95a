/*
 * Sizes a scroll list to the channel's message count and fills each row by index from the chat
 * manager, so it holds no messages itself.
 */
using Common;
using Engine;

namespace Client;

/// <summary>A message list for one channel, which is visible without opening the chat.</summary>
public sealed class ChatMonitorPanel : Component
{
    public FreeSizeScrollRect myScrollRect;

    public uint myChannel { get; set; }

    protected override void WhenCreated()
    {
        myScrollRect.OnFillData += (row, index) => row.Get<ChatMessageUnit>()!.Fill(myChannel, index);
        this.Listen(ChatManager.Instance, nameof(ChatManager.OnMessageUpdate), HandleOnMessageUpdate);
    }

    protected override void WhenStarted() => Refresh();

    /// <summary>
    /// Setting the channel doesn't redraw the list, so call this after changing it once the
    /// component has started.
    /// </summary>
    public void Refresh() => myScrollRect.Init(ChatManager.Instance.GetMessages(myChannel).Count);

    void HandleOnMessageUpdate(uint channel, List<ChatMessageInfo?> messages)
    {
        if (channel == myChannel) Refresh();
    }
}
