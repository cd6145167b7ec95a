/*
 * Routes the three requests of a toy change, start, pick and end, to the character selection of
 * the sender's own match, with one shared check that the sender isn't spectating.
 */
using Common;

namespace Server;

/// <summary>Requests to choose a toy before the match begins.</summary>
sealed class CharacterSelectionRequests
{
    public CharacterSelectionRequests(RequestTable<MatchPlayer> requests)
    {
        requests.Add(ReqType.GAME_CHANGE_CHARACTER_START, player => player.Match.CharacterSelection.Begin(player), RequireSeat);
        requests.Add<IntRequest>(ReqType.GAME_CHANGE_CHARACTER,
            (player, request) => player.Match.CharacterSelection.Pick(player, request.Val), RequireSeat);
        requests.Add<BoolRequest>(ReqType.GAME_CHANGE_CHARACTER_END,
            (player, request) => player.Match.CharacterSelection.End(player, request.Val), RequireSeat);
    }

    /// <summary>
    /// Returns 0, meaning no error, only while SpectatedPlayer is null.
    /// </summary>
    static int RequireSeat(MatchPlayer player) => player.SpectatedPlayer == null ? 0 : ErrCode.PLAYER_GAME_INACTIVE;
}
