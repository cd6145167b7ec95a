using Common;

namespace Server;

/// <summary>What a player does with the things in his bag. He names them by their cell.</summary>
sealed class BagRequests
{
    public BagRequests(RequestTable<MatchPlayer> requests)
    {
        requests.Add<IntRequest>(ReqType.GAME_BAG_CLICK, (me, cell) => me.Match.Belongings.Use(me.Character!, cell.Val), PlayRequests.Playing);
        requests.Add<PickToBagRequest>(ReqType.GAME_BAG_PICK, (me, thing) => me.Match.Belongings.Pick(me.Character!, thing.Index, thing.EntityId), PlayRequests.Playing);
        requests.Add<IntRequest>(ReqType.GAME_BAG_DROP, (me, cell) => me.Match.Belongings.Drop(me.Character!, cell.Val), PlayRequests.Playing);
    }
}
