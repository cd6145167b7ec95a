using Common;

namespace Server;

/// <summary>What a player does with the things in his bag. He names them by their cell.</summary>
sealed class BagRequests
{
    public BagRequests(RequestTable<MatchPlayer> requests)
    {
        requests.AddToyRequest<IntRequest>(ReqType.GAME_BAG_CLICK, (match, toy, cell) => match.Inventory.Use(toy, cell.Val));
        requests.AddToyRequest<PickToBagRequest>(ReqType.GAME_BAG_PICK,
            (match, toy, thing) => match.Inventory.Pick(toy, thing.Index, thing.EntityId));
        requests.AddToyRequest<IntRequest>(ReqType.GAME_BAG_DROP, (match, toy, cell) => match.Inventory.Drop(toy, cell.Val));
    }
}
