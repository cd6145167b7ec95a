using Common;

namespace Server;

/// <summary>What a player does with the things in his bag. He names them by their cell.</summary>
sealed class BagRequests
{
    public BagRequests(RequestTable<MatchPlayer> requests)
    {
        requests.AddPlay<IntRequest>(ReqType.GAME_BAG_CLICK, (match, toy, cell) => match.Belongings.Use(toy, cell.Val));
        requests.AddPlay<PickToBagRequest>(ReqType.GAME_BAG_PICK,
            (match, toy, thing) => match.Belongings.Pick(toy, thing.Index, thing.EntityId));
        requests.AddPlay<IntRequest>(ReqType.GAME_BAG_DROP, (match, toy, cell) => match.Belongings.Drop(toy, cell.Val));
    }
}
