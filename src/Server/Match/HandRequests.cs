using Common;

namespace Server;

/// <summary>What a player takes into his hands, and lets go.</summary>
sealed class HandRequests
{
    public HandRequests(RequestTable<MatchPlayer> requests)
    {
        requests.Add<GameRequestData>(ReqType.GAME_CATCH_WEAPON, (me, _) => me.Match.Hands.Reach(me), PlayRequests.Playing);
        requests.Add<PickWeaponRequest>(ReqType.GAME_PICK_SPARE_WEAPON, (me, weapon) => me.Match.Hands.Stow(me.Character!, weapon.WeaponId), PlayRequests.Playing);
        requests.Add<CatchCharacterRequest>(ReqType.GAME_CATCH_CHARACTER, (me, other) => me.Match.Hands.Lift(me, other.CharacterId), PlayRequests.Playing);
        requests.Add<GameRequestData>(ReqType.GAME_DROP_CHARACTER, (me, _) => me.Match.Hands.PutDown(me.Character!), PlayRequests.Playing);
    }
}
