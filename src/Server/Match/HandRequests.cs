/*
 * Enters the requests for weapons and carried toys in the table and passes each to the match's
 * Hands, which decides the outcome.
 */
using Common;

namespace Server;

/// <summary>What a player takes into his hands, and lets go.</summary>
sealed class HandRequests
{
    public HandRequests(RequestTable<MatchPlayer> requests)
    {
        requests.Add<GameRequestData>(ReqType.GAME_CATCH_WEAPON, (me, _) => me.Match.Hands.Reach(me), PlayRequests.Playing);
        // AddPlay hands over the match and the toy and is given no check here, whereas Add gets
        // PlayRequests.Playing.
        requests.AddPlay<PickWeaponRequest>(ReqType.GAME_PICK_SPARE_WEAPON, (match, toy, weapon) => match.Hands.Stow(toy, weapon.WeaponId));
        requests.Add<CatchCharacterRequest>(ReqType.GAME_CATCH_CHARACTER, Lift, PlayRequests.Playing);
        requests.AddPlay<GameRequestData>(ReqType.GAME_DROP_CHARACTER, (match, toy, _) => match.Hands.PutDown(toy));
    }

    static Reply Lift(MatchPlayer me, CatchCharacterRequest other) => me.Match.Hands.Lift(me, other.CharacterId);
}
