using Common;

namespace Server;

/// <summary>What a player takes into his hands, and lets go.</summary>
sealed class HoldingRequests
{
    public HoldingRequests(RequestTable<MatchPlayer> requests)
    {
        requests.Add<GameRequestData>(ReqType.GAME_CATCH_WEAPON, (me, _) => me.Match.Holding.ReachForWeapon(me), PlayRequests.RequirePlaying);
        requests.AddToyRequest<PickWeaponRequest>(ReqType.GAME_PICK_SPARE_WEAPON, (match, toy, weapon) => match.Holding.PickUpAsSpare(toy, weapon.WeaponId));
        requests.Add<CatchCharacterRequest>(ReqType.GAME_CATCH_CHARACTER, Lift, PlayRequests.RequirePlaying);
        requests.AddToyRequest<GameRequestData>(ReqType.GAME_DROP_CHARACTER, (match, toy, _) => match.Holding.DropCarriedToy(toy));
    }

    static Reply Lift(MatchPlayer me, CatchCharacterRequest other) => me.Match.Holding.Lift(me, other.CharacterId);
}
