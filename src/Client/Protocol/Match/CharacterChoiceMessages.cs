/*
 * Tracks the selection of characters as the game server reports it. The start, change and end
 * handlers find the player through CharacterChoice.ForPlayer, update its GamePlayerInfo and only
 * then raise the matching event, so listeners see the new state. The start and end handlers share
 * SelectingCharacter, which marks a running selection.
 */
using Common;

namespace Client;

// The selection of characters during a match.

[MessageHandler(MessageSource.Game, MsgType.GAME_CHANGE_CHARACTER_START)]
public sealed class MsgGameChangeCharacterStart : MsgGameBase<GameIntMsg>
{
    protected override void DoMessage(GameIntMsg msg) => CharacterChoice.ForPlayer(nameof(MsgGameChangeCharacterStart), msg.Val, player =>
    {
        // A repeated start is ignored, so the event isn't raised again while the flag is set.
        if (player.SelectingCharacter) return;
        player.SelectingCharacter = true;
        player.FireSelectCharacterStart();
    });
}

[MessageHandler(MessageSource.Game, MsgType.GAME_CHANGE_CHARACTER)]
public sealed class MsgGameChangeCharacter : MsgGameBase<GameDulIntMsg>
{
    protected override void DoMessage(GameDulIntMsg msg) => CharacterChoice.ForPlayer(nameof(MsgGameChangeCharacter), msg.Val1, player =>
    {
        // Val1 is the player and Val2 the character class. SelectingCharacter isn't checked, so a
        // change also counts outside a selection.
        player.CharacterClassId = msg.Val2;
        player.FireSelectCharacter();
    });
}

[MessageHandler(MessageSource.Game, MsgType.GAME_CHANGE_CHARACTER_END)]
public sealed class MsgGameChangeCharacterEnd : MsgGameBase<GameIntMsg>
{
    protected override void DoMessage(GameIntMsg msg) => CharacterChoice.ForPlayer(nameof(MsgGameChangeCharacterEnd), msg.Val, player =>
    {
        if (!player.SelectingCharacter) return;
        player.SelectingCharacter = false;
        player.FireSelectCharacterEnd();
    });
}

[MessageHandler(MessageSource.Game, MsgType.GAME_CHANGE_CHARACTER_TIME)]
public sealed class MsgGameChangeCharacterTime : MsgGameBase<GameLongMsg>
{
    protected override void DoMessage(GameLongMsg msg)
    {
        LogUtils.Info("MsgGameChangeCharacterTimer");
        Game.ChangeCharacterTime = msg.Val;
    }
}

static class CharacterChoice
{
    public static void ForPlayer(string name, int playerId, Action<GamePlayerInfo> action)
    {
        LogUtils.Info(name);
        // An unknown id is logged and the action skipped, so the handlers' lambdas can rely on a
        // player.
        if (MeManager.Instance.FindGamePlayer(playerId) is { } player) action(player);
        else LogUtils.Error($"{name} player not found, playerid: {playerId}");
    }
}
