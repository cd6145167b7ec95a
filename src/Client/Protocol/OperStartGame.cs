using Common;

namespace Client;

/// <summary>Asks for a match of a mode. 0 leaves the choice of toy or weapon to the server.</summary>
public static class OperStartGame
{
    public static void DoOperation(int gameClassId, int characterClassId, int weaponClassId, Action<ResponseData?, int>? callback) =>
        Operation.Ask(nameof(OperStartGame), ReqType.PLAYER_START_GAME,
            new PlayerStartGameRequest { GameClassId = gameClassId, CharacterClassId = characterClassId, WeaponClassId = weaponClassId },
            callback, $"{nameof(OperStartGame)}, {gameClassId}");
}
