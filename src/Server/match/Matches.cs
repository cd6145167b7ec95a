using Common;
using KeelNetClient;

namespace Server;

/// <summary>
/// Where matches are played. The lobby hands over who wants to play; whoever gets into a match is told with
/// <see cref="MsgType.LOBBY_GAME_START"/> where his game link leads and what cookie to show there.
/// </summary>
/// <remarks>No match can be played yet: every start is refused.</remarks>
sealed class Matches
{
    /// <summary>
    /// Answers what comes over a game link: connecting to <see cref="Services.GameManager"/> with the cookie, and then the requests to the
    /// address that the match has given.
    /// </summary>
    public Reply Answer(Call call, NetMessage message) => ErrCode.ERR_INVALID_HANDLE;

    /// <summary>Finds a player a match of a mode.</summary>
    /// <returns>0, or the code that refuses him.</returns>
    public int Start(Session player, PlayerStartGameRequest request) => ErrCode.GAME_MANAGER_NOT_EXIST;

    /// <summary>Begins a match for a whole team.</summary>
    public int Start(Team team) => ErrCode.GAME_MANAGER_NOT_EXIST;

    /// <summary>Sends a player again where his running match is.</summary>
    public int Resume(Session player) => ErrCode.GAME_NOT_EXISTS;

    /// <summary>Takes a player out of his match.</summary>
    /// <returns>What it costs him.</returns>
    public Dictionary<PlayerItemType, int> Exit(Session player) => [];

    public int Observe(Session master, PlayerObserveGameRequest request) => ErrCode.GAME_NOT_EXISTS;

    /// <summary>Ends a match at once.</summary>
    public int End(int gameId) => ErrCode.GAME_NOT_EXISTS;

    /// <summary>The running matches, a page at a time.</summary>
    public LobbyGameListResponse List(int page) => new();

    public bool IsPlaying(int playerId) => false;

    /// <summary>Moves all matches by one step of the server.</summary>
    public void Step() { }
}
