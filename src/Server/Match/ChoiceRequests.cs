/*
 * Binds the start, pick and end messages of a toy choice to the sender's match, which gets the
 * sent number or flag unchanged.
 */
using Common;

namespace Server;

/// <summary>How a player chooses his toy in a match that hasn't begun.</summary>
sealed class ChoiceRequests
{
    public ChoiceRequests(RequestTable<MatchPlayer> requests)
    {
        requests.Add(ReqType.GAME_CHANGE_CHARACTER_START, me => me.Match.Choice.Begin(me), HasSeat);
        requests.Add<IntRequest>(ReqType.GAME_CHANGE_CHARACTER, (me, toy) => me.Match.Choice.Pick(me, toy.Val), HasSeat);
        requests.Add<BoolRequest>(ReqType.GAME_CHANGE_CHARACTER_END, (me, sure) => me.Match.Choice.End(me, sure.Val), HasSeat);
    }

    /// <summary>
    /// Anyone with Watched set gets the error code instead of 0.
    /// </summary>
    static int HasSeat(MatchPlayer me) => me.Watched == null ? 0 : ErrCode.PLAYER_GAME_INACTIVE;
}
