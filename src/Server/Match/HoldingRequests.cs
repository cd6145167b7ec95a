/*
 * Connects the requests for weapons and carried toys to the match's Holding, which does the work
 * and whose result is passed back unchanged.
 */
using Common;

namespace Server;

/// <summary>Requests to pick up weapons, and to lift and drop other toys.</summary>
sealed class HoldingRequests
{
    public HoldingRequests(RequestTable<MatchPlayer> requests)
    {
        // Handlers that need the player himself use Add and must name RequirePlaying; those
        // registered through AddToyRequest receive his match and toy instead.
        requests.Add<GameRequestData>(ReqType.GAME_CATCH_WEAPON,
            (player, _) => player.Match.Holding.ReachForWeapon(player), PlayRequests.RequirePlaying);
        requests.AddToyRequest<PickWeaponRequest>(ReqType.GAME_PICK_SPARE_WEAPON,
            (match, toy, request) => match.Holding.PickUpAsSpare(toy, request.WeaponId));
        requests.Add<CatchCharacterRequest>(ReqType.GAME_CATCH_CHARACTER, Lift, PlayRequests.RequirePlaying);
        requests.AddToyRequest<GameRequestData>(ReqType.GAME_DROP_CHARACTER, (match, toy, _) => match.Holding.DropCarriedToy(toy));
    }

    static Reply Lift(MatchPlayer player, CatchCharacterRequest request) => player.Match.Holding.Lift(player, request.CharacterId);
}
