namespace Common;

/// <summary>
/// The types of chat channels. A channel's id has its type in the upper four bits, and the team's id, if any, in the rest.
/// </summary>
public sealed class ChatChannelManager : ConfigManager
{
    public const uint CHANNEL_ID_MASK = 0xF0000000;

    const string File = Const.CONFIG_PATH + "chat_channel.csv";
    const int TypeShift = 28;

    readonly Dictionary<ChatChannelType, ChatChannelInfo> channels = [];

    public static ChatChannelManager Instance { get; } = new();

    public static uint WorldChannel => GenerateChannelId(ChatChannelType.World, 0);
    public static uint GMChannel => GenerateChannelId(ChatChannelType.GM, 0);

    protected override void Load() => CsvUtils.Read(File, row =>
    {
        var channel = new ChatChannelInfo(row.Get<ChatChannelType>("type"), row.Get<int>("size"), row.Get<bool>("save"),
            row.Get<int>("cool_down"), row.Get<int>("max_char"), row.Get<bool>("broadcast_all"), row.Get<bool>("can_send"));
        row.AddTo(channels, "type", channel.Type, channel);
    });

    public ChatChannelInfo? GetChannelByType(ChatChannelType type) => channels.GetValueOrDefault(type);
    public ChatChannelInfo? GetChannelById(uint channelId) => GetChannelByType(GetChannelTypeByChannelId(channelId));

    /// <summary>Whether players may write in a channel; false for an unknown one.</summary>
    public bool CanSend(uint channelId) => GetChannelById(channelId)?.CanSend == true;

    public static ChatChannelType GetChannelTypeByChannelId(uint channelId) => (ChatChannelType)(channelId >> TypeShift);
    public static uint GenerateChannelId(ChatChannelType type, uint subId) => subId | (uint)type << TypeShift;
    public static uint GetTeamChannel(int teamId) => GenerateChannelId(ChatChannelType.Team, (uint)teamId);
}
