namespace Common;

public enum ChatChannelType { World, GM, Team }

/// <summary>The settings of a type of chat channel.</summary>
/// <param name="LogSize">Maximum number of messages kept.</param>
/// <param name="Cooldown">Minimum number of seconds between two messages of a player.</param>
/// <param name="MaxChar">Maximum length of a message.</param>
/// <param name="CanSend">Whether players may write.</param>
public sealed record ChatChannelInfo(
    ChatChannelType Type, int LogSize, bool Save, int Cooldown, int MaxChar, bool BroadcastAll, bool CanSend);
