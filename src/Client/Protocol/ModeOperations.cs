using Common;

namespace Client;

// Requests that only exist in particular modes.

/// <summary>Buys something from the menu of a store.</summary>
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

/// <summary>Starts choosing a toy during the match.</summary>
public static class OperChangeCharacterStart
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_CHANGE_CHARACTER_START, new GameRequestData(), ErrorHandling.Callback, callback);
}

/// <summary>Chooses a toy or one of its skins.</summary>
public static class OperChangeCharacter
{
    public static void DoOperation(int characterClassId, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_CHANGE_CHARACTER, new IntRequest { Val = characterClassId }, ErrorHandling.Callback, callback);
}

/// <summary>Confirms the chosen toy, or keeps the previous one.</summary>
public static class OperChangeCharacterEnd
{
    public static void DoOperation(bool confirm, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_CHANGE_CHARACTER_END, new BoolRequest { Val = confirm }, ErrorHandling.Callback, callback);
}
