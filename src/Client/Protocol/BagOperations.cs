using Common;

namespace Client;

// The own bag, by the numbers of its cells.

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
