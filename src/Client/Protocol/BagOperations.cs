using Common;

namespace Client;

// Requests for the bag of the player's character. The index is the number of a bag cell.

public static class OperBagClick
{
    public static void DoOperation(int index, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BAG_CLICK, new IntRequest { Val = index }, ErrorHandling.Log, callback);
}

public static class OperBagDrop
{
    public static void DoOperation(int index, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_BAG_DROP, new IntRequest { Val = index }, ErrorHandling.Log, callback);
}
