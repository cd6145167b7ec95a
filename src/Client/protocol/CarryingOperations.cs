using Common;

namespace Client;

// The own bag, by the numbers of its cells.

public static class OperBagClick
{
    public static void DoOperation(int index, Action<GameResponseData?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_BAG_CLICK, new IntRequest { Val = index }, Refused.Log, callback);
}

public static class OperBagDrop
{
    public static void DoOperation(int index, Action<GameResponseData?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_BAG_DROP, new IntRequest { Val = index }, Refused.Log, callback);
}

public static class OperBagPick
{
    public static void DoOperation(int index, int entityId, Action<GameResponseData?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_BAG_PICK, new PickToBagRequest { Index = index, EntityId = entityId }, Refused.Log, callback);
}

// What the own character takes into its hands, and lets go.

public static class OperCatchCharacter
{
    public static void DoOperation(MyCharacter character, Action<CatchCharacterResponse?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_CATCH_CHARACTER, new CatchCharacterRequest { CharacterId = character.myEntity!.Id }, Refused.Log, callback, response =>
        {
            MeManager.MainCharacter?.myActionAgent.DoAction(response.CatchAction);
            character.myActionAgent.DoAction(response.CatchedAction);
        });
}

public static class OperCatchWeapon
{
    public static void DoOperation(Action<ActionResponse?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_CATCH_WEAPON, new GameRequestData(), Refused.Log, callback, GameOperation.Start);
}

public static class OperDropCharacter
{
    public static void DoOperation(Action<GameResponseData?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_DROP_CHARACTER, new GameRequestData(), Refused.Log, callback,
            _ => MeManager.MainCharacter?.myActionAgent.EndActionByType(MyActionType.CatchCharacter, isBreak: true));
}

public static class OperPickSpareWeapon
{
    public static void DoOperation(WeaponEntity weapon, Action<GameResponseData?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_PICK_SPARE_WEAPON, new PickWeaponRequest { WeaponId = weapon.Id }, Refused.Log, callback);
}
