namespace Common;

public enum ChatChannelType { World, GM, Team }

/// <summary>The rules of a kind of chat channel.</summary>
/// <param name="LogSize">How many messages are kept.</param>
/// <param name="Cooldown">Seconds between two messages of a player.</param>
/// <param name="MaxChar">The length of the longest message.</param>
/// <param name="CanSend">Whether players may write.</param>
public sealed record ChatChannelInfo(
    ChatChannelType Type, int LogSize, bool Save, int Cooldown, int MaxChar, bool BroadcastAll, bool CanSend);
