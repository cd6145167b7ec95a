using Common;

namespace Server;

/// <summary>How a player chooses his toy in a match that hasn't begun.</summary>
sealed class CharacterSelectionRequests
{
    public CharacterSelectionRequests(RequestTable<MatchPlayer> requests)
    {
        requests.Add(ReqType.GAME_CHANGE_CHARACTER_START, me => me.Match.CharacterSelection.Begin(me), RequireSeat);
        requests.Add<IntRequest>(ReqType.GAME_CHANGE_CHARACTER, (me, toy) => me.Match.CharacterSelection.Pick(me, toy.Val), RequireSeat);
        requests.Add<BoolRequest>(ReqType.GAME_CHANGE_CHARACTER_END, (me, sure) => me.Match.CharacterSelection.End(me, sure.Val), RequireSeat);
    }

    static int RequireSeat(MatchPlayer me) => me.Spectated == null ? 0 : ErrCode.PLAYER_GAME_INACTIVE;
}
