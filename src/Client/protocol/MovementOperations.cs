using System.Numerics;
using Common;

namespace Client;

/// <summary>Tells the server that the own character walks. Who has shown it already learns when the server refuses.</summary>
public static class OperMove
{
    public static void DoOperation(bool rush, Vector3 startPos, Vector3 dir, int acc, float startSpd, int dec, float nSpd, Vector3 nDir,
        Action<ActionResponse?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_MOVE, new MoveRequest
        {
            Rush = rush, StartPos = startPos, Dir = dir, Acc = acc, StartSpd = startSpd, Dec = dec, NSpd = nSpd, NDir = nDir,
        }, Refused.Log | Refused.Tell, callback, GameOperation.Start);
}

public static class OperStop
{
    public static void DoOperation(Vector3 pos, int dec, Vector3 nVec, Action<GameResponseData?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_STOP, new StopRequest { Pos = pos, Dec = dec, NVec = nVec }, Refused.Log, callback);
}

public static class OperTurn
{
    public static void DoOperation(Vector3 dir, Action<ActionResponse?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_TURN, new TurnRequest { Dir = dir }, Refused.Log | Refused.Tell, callback, GameOperation.Start);
}

public static class OperStopTurn
{
    public static void DoOperation(Action<GameResponseData?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_STOP_TURN, new RequestData(), Refused.Nothing, callback,
            _ => MeManager.MainCharacter?.myActionAgent.EndActionByType(MyActionType.Turn, isBreak: true));
}

public static class OperSecondaryMove
{
    public static void DoOperation(Vector3 startPos, Vector3 dir, Action<ActionResponse?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_SECONDARY_MOVE, new MoveRequest { StartPos = startPos, Dir = dir }, Refused.Log, callback, GameOperation.Start);
}

public static class OperSecondaryMoveEnd
{
    public static void DoOperation(Action<GameResponseData?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_SECONDARY_MOVE_END, new RequestData(), Refused.Log, callback);
}

/// <summary>The own character falls, perhaps because another has thrown it.</summary>
public static class OperFall
{
    public static void DoOperation(GameEntity? source, Action<ActionResponse?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_FALL, new FallRequest { ThrowCharacterID = (source ?? MeManager.MainCharacterEntity!).Id }, Refused.Log,
            callback, GameOperation.Start);
}

/// <summary>Reports where the own character's fall has ended.</summary>
public static class OperEndFall
{
    public static void DoOperation()
    {
        if (MeManager.MainCharacter is not { } me || me.myActionAgent.GetActionByType(MyActionType.Fall) is not { } fall) return;
        GameOperation.Ask<ActionEndResponse>(ReqType.GAME_END_FALL, new FallEndRequest { ActionCookie = fall.myCookie, EndPos = me.Obj.Position },
            Refused.Nothing, null, response => MeManager.MainCharacter?.myActionAgent.EndActionByCookie(response.ActionCookie));
    }
}

/// <summary>Sets the own score, those of the sides and the own rank in this match, to see what comes of it. Each is told as a byte.</summary>
public static class OperDebugGameScore
{
    public static void DoOperation(int meScore, int ourScore, int enemyScore, int rank) => GameOperation.Ask<GameResponseData>(ReqType.GAME_DEBUG_CHANGE_SCORE,
        new DebugGameScoreRequest { MeScore = meScore, OurScore = ourScore, EnemyScore = enemyScore, Rank = rank }, Refused.Nothing, null);
}

/// <summary>Makes the own character faster, to try things out.</summary>
public static class OperAddSpeed
{
    public static void DoOperation(int speed) =>
        GameOperation.Ask<GameResponseData>(ReqType.GAME_DEBUG_ADD_SPEED, new DebugSpeedRequest { Speed = speed }, Refused.Log, null,
            _ => MeManager.MainCharacterEntity?.SetSpeed(speed));
}
