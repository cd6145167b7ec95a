using Common;
using KeelNetClient;

namespace Client;

/// <summary>Adds an award from the server.</summary>
[MessageHandler(MessageSource.Player, MsgType.PLAYER_AWARD)]
public static class MsgPlayerAward
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer<PlayerAwardMsg>(nameof(MsgPlayerAward), message,
            (_, award) => AwardManager.Instance.Award(award.AwardDict));
}

/// <summary>Applies a penalty for abandoning a match.</summary>
[MessageHandler(MessageSource.Player, MsgType.PLAYER_PUNISH)]
public static class MsgPlayerPunish
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer<PlayerAwardMsg>(nameof(MsgPlayerPunish), message,
            (_, penalty) => AwardManager.Instance.Punish(penalty.AwardDict));
}

/// <summary>Adds the free chests that every player gets at fixed times of the day.</summary>
[MessageHandler(MessageSource.Player, MsgType.PLAYER_REWARD_CHEST)]
public static class MsgPlayerRewardChest
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer<PlayerRewardChestMsg>(nameof(MsgPlayerRewardChest), message,
            (player, gift) => player.Award(new Dictionary<PlayerItemType, int> { [PlayerItemType.Chest] = gift.Chest }));
}

[MessageHandler(MessageSource.Player, MsgType.PLAYER_WEAPON_EXP_UPDATE)]
public static class MsgPlayerWeaponExpUpdate
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer<IntDictMsg>(nameof(MsgPlayerWeaponExpUpdate), message,
            (player, gains) => player.IncreaseWeaponExp(gains.Dict));
}

/// <summary>Updates the number of matches that the player has finished. This can unlock features and show hints.</summary>
[MessageHandler(MessageSource.Player, MsgType.PLAYER_GAME_DATA_UPDATE)]
public static class MsgPlayerGameDataUpdate
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer<IntMsg>(nameof(MsgPlayerGameDataUpdate), message, (player, finished) =>
        {
            player.DataEndCount = finished.Val;
            player.NotifyGameDataUpdate();
        });
}
