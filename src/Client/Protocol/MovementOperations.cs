/*
 * Sends the player's movement to the match server: running, turning, a secondary move and the end
 * of each. Every operation fills a request and gives it to GameOperation.Send with its error
 * handling. The three that begin an action expect an ActionResponse and also pass
 * GameOperation.Start, while the ones that stop something expect a plain GameResponseData. Local
 * effects go in the last argument, apart from the caller's callback.
 */
using System.Numerics;
using Common;

namespace Client;

/// <summary>
/// Notifies the server that the player's character moves. The callback also receives errors, because the client already shows the movement
/// and must then stop it.
/// </summary>
public static class OperMove
{
    public static void DoOperation(
        bool rush, Vector3 startPos, Vector3 dir, int acc, float startSpd, int dec, float nSpd, Vector3 nDir,
        Action<ActionResponse?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_MOVE, new MoveRequest
        {
            Rush = rush, StartPos = startPos, Dir = dir, Acc = acc, StartSpd = startSpd, Dec = dec, NSpd = nSpd, NDir = nDir,
        }, ErrorHandling.Log | ErrorHandling.Callback, callback, GameOperation.Start);
}

public static class OperStop
{
    public static void DoOperation(Vector3 pos, int dec, Vector3 nVec, Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_STOP, new StopRequest { Pos = pos, Dec = dec, NVec = nVec }, ErrorHandling.Log, callback);
}

/// <summary>
/// Uses the same error handling as OperMove, so the callback must expect error codes too.
/// </summary>
public static class OperTurn
{
    public static void DoOperation(Vector3 dir, Action<ActionResponse?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_TURN, new TurnRequest { Dir = dir }, ErrorHandling.Log | ErrorHandling.Callback,
            callback, GameOperation.Start);
}

/// <summary>
/// Ends the local Turn action as a break, and does nothing locally while there is no main
/// character. ErrorHandling.None requests neither logging nor an error callback.
/// </summary>
public static class OperStopTurn
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_STOP_TURN, new RequestData(), ErrorHandling.None, callback,
            _ => MeManager.MainCharacter?.myActionAgent.EndActionByType(MyActionType.Turn, isBreak: true));
}

public static class OperSecondaryMove
{
    /// <summary>
    /// Reuses MoveRequest but fills only the start and direction, so the other fields keep their
    /// defaults.
    /// </summary>
    public static void DoOperation(Vector3 startPos, Vector3 dir, Action<ActionResponse?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_SECONDARY_MOVE,
            new MoveRequest { StartPos = startPos, Dir = dir }, ErrorHandling.Log, callback, GameOperation.Start);
}

public static class OperSecondaryMoveEnd
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_SECONDARY_MOVE_END, new RequestData(), ErrorHandling.Log, callback);
}

/// <summary>Changes the speed of the player's character, for testing.</summary>
public static class OperAddSpeed
{
    /// <summary>
    /// The response type is written out because a null callback gives the compiler nothing to infer
    /// it from.
    /// </summary>
    public static void DoOperation(int speed) =>
        GameOperation.Send<GameResponseData>(ReqType.GAME_DEBUG_ADD_SPEED, new DebugSpeedRequest { Speed = speed }, ErrorHandling.Log, null,
            _ => MeManager.MainCharacterEntity?.SetSpeed(speed));
}
