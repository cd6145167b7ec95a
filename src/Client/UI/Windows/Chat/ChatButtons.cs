using Common;

namespace Client;

/// <summary>The chat button in the lobby, for the world channel and announcements.</summary>
public sealed class DefaultChatBtn : ChatButton
{
    protected override uint[] Channels { get; } = [ChatChannelManager.WorldChannel, ChatChannelManager.GMChannel];
}

/// <summary>The chat button in a team's room.</summary>
public sealed class ChatBtn : ChatButton
{
    public uint myChannel { get; set; }

    protected override uint[] Channels => [myChannel, ChatChannelManager.WorldChannel, ChatChannelManager.GMChannel];
    protected override bool ReactsTo(uint channel) => channel == myChannel;
}
