using Common;

namespace Server;

/// <summary>Requests to use, pick up and drop bag items. Clients address the items by their bag cell.</summary>
sealed class BagRequests
{
    public BagRequests(RequestTable<MatchPlayer> requests)
    {
        requests.AddToyRequest<IntRequest>(ReqType.GAME_BAG_CLICK, (match, toy, request) => match.Inventory.Use(toy, request.Val));
        requests.AddToyRequest<PickToBagRequest>(ReqType.GAME_BAG_PICK,
            (match, toy, request) => match.Inventory.PickIntoCell(toy, request.Index, request.EntityId));
        requests.AddToyRequest<IntRequest>(ReqType.GAME_BAG_DROP, (match, toy, request) => match.Inventory.Drop(toy, request.Val));
    }
}
