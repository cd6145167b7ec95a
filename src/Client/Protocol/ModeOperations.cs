using Common;

namespace Client;

// What a player asks for in some modes only.

/// <summary>Buys something in a store with a menu.</summary>
public static class OperBuyItem
{
    public static void DoOperation(int storeId, int goodsId, Action? callback = null) =>
        GameOperation.Send<GameResponseData>(ReqType.GAME_BUY_ITEM,
            new BuyItemRequest { StoreId = storeId, GoodsId = goodsId }, ErrorHandling.Log, (_, _) => callback?.Invoke());
}

/// <summary>Jumps from the plane.</summary>
public static class OperPlaneDrop
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_PLANE_DROP, new RequestData(), ErrorHandling.Log, callback);
}

/// <summary>Begins to choose a toy in the match.</summary>
public static class OperChangeCharacterStart
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_CHANGE_CHARACTER_START, new GameRequestData(), ErrorHandling.Callback, callback);
}

/// <summary>Chooses a toy, or one of its looks.</summary>
public static class OperChangeCharacter
{
    public static void DoOperation(int characterClassId, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_CHANGE_CHARACTER, new IntRequest { Val = characterClassId }, ErrorHandling.Callback, callback);
}

/// <summary>Takes the chosen toy, or keeps the one there was.</summary>
public static class OperChangeCharacterEnd
{
    public static void DoOperation(bool confirm, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_CHANGE_CHARACTER_END, new BoolRequest { Val = confirm }, ErrorHandling.Callback, callback);
}
