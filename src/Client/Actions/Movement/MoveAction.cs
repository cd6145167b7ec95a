using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>A straight move. The own character has begun its own before the server heard of it.</summary>
public class MoveAction : CharacterAction
{
    /// <summary>Farther than anybody runs.</summary>
    public const float UnlimitedDistance = 10000;

    const float TurnTimeAfterStop = 0.15f;

    MoveAgent Agent => myCharacter!.myMoveAgent;

    protected override void StartImpl()
    {
        var move = (MoveActionEntity)myEntity;
        if (move.UserMove && myCharacter == MeManager.MainCharacter) return;
        Agent.Move(move.Rush, move.StartPos, Space.Normal(move.Dir), UnlimitedDistance, Formula.Int2Float(move.Speed), move.Acc, move.Dec,
            move.StartSpd, move.NSpd, move.NDir, move.StartTime, Formula.Int2Float(move.TurnTime));
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myEndInfo is not MoveActionEndInfo end)
        {
            if (nextAction is { myType: not (MyActionType.Slide or MyActionType.Move) }) Stop();
            return;
        }
        if (end.UserStop && myCharacter == MeManager.MainCharacter || nextAction?.myType == MyActionType.Move) return;
        Stop();
        Agent.CorrectPosition(end.Pos);
        if (Agent.CanTurn()) Agent.Turn(Space.ToDirection(end.Rot), TurnTimeAfterStop);
    }

    void Stop()
    {
        if (Agent.myMoving) Agent.Stop(myCharacter!.Obj.Position, allowSlide: false);
    }
}

/// <summary>A walk along a path. Whoever hears of it late finds the character where it should be by then.</summary>
public class NavMoveAction : CharacterAction
{
    const float LateThresholdSeconds = 0.5f;

    /// <summary>The piece of the path that is walked: from this point to the next.</summary>
    int myIndex;

    NavMoveActionEntity myNavEntity => (NavMoveActionEntity)myEntity;
    MoveAgent Agent => myCharacter!.myMoveAgent;
    float Speed => Formula.Int2Float(myNavEntity.Speed);

    protected override void StartImpl()
    {
        var startTime = myNavEntity.StartTime;
        var isLeft = myNavEntity.Path.Count > 1;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(startTime);
        if (elapsed > LateThresholdSeconds)
        {
            isLeft = CatchUp(elapsed);
            startTime = TimeManager.Instance.GetTime();
        }
        if (isLeft) MoveByPath(startTime);
        else myShouldEnd = true;
    }

    /// <summary>Puts the character where the walk has led it so far.</summary>
    /// <returns>Whether something of the path is left.</returns>
    bool CatchUp(float elapsed)
    {
        DebugUtils.AssertPositive(Speed, nameof(Speed));
        var path = myNavEntity.Path;
        var left = elapsed * Speed;
        for (myIndex = 0; myIndex < path.Count - 1; myIndex++)
        {
            var length = Vector3.Distance(path[myIndex], path[myIndex + 1]);
            if (left < length)
            {
                path[myIndex] = Vector3.Lerp(path[myIndex], path[myIndex + 1], left / length);
                myCharacter!.Obj.Position = path[myIndex];
                return true;
            }
            left -= length;
        }
        if (path.Count > 0) myCharacter!.Obj.Position = path[^1];
        return false;
    }

    void MoveByPath(long startTime)
    {
        var from = myNavEntity.Path[myIndex];
        var way = myNavEntity.Path[myIndex + 1] - from;
        var length = way.Length();
        if (length < Const.Epsilon) UpdateImpl();
        else
            Agent.Move(rush: false, from, way / length, length, Speed, acc: 0, dec: 0, startSpd: 0, nSpd: 0, nDir: Vector3.Zero,
                startTime, Formula.Int2Float(myNavEntity.TurnTime));
    }

    protected override void UpdateImpl()
    {
        if (Agent.myMoving) return;
        myIndex++;
        if (myIndex < myNavEntity.Path.Count - 1) MoveByPath(TimeManager.Instance.GetTime());
        else myShouldEnd = true;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (nextAction?.myType != MyActionType.Move && Agent.myMoving)
            Agent.Stop(myCharacter!.Obj.Position, allowSlide: myCharacter == MeManager.MainCharacter);
    }
}

/// <summary>A slide that dies out.</summary>
public class SlideAction : CharacterAction
{
    MoveAgent Agent => myCharacter!.myMoveAgent;

    protected override void StartImpl()
    {
        var slide = (SlideActionEntity)myEntity;
        if (slide.UserMove && myCharacter == MeManager.MainCharacter) return;
        Agent.Slide(slide.StartPos, slide.NDir * slide.NSpd, slide.Dec);
    }

    protected override void UpdateImpl()
    {
        if (!Agent.mySliding) myShouldEnd = true;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if ((isBreak || myCharacter != MeManager.MainCharacter) && Agent.mySliding) Agent.EndSlide(myCharacter!.Obj.Position);
        if (myEndInfo is MoveActionEndInfo end) Agent.CorrectPosition(end.Pos);
    }
}

/// <summary>A turn, until another action lets the character look where it runs again. The own character has turned already.</summary>
public class TurnAction : CharacterAction
{
    protected override void StartImpl()
    {
        if (myCharacter != MeManager.MainCharacter) Turn();
    }

    protected void Turn()
    {
        var turn = (TurnActionEntity)myEntity;
        myCharacter!.myMoveAgent.Turn(turn.Dir, Formula.Int2Float(turn.TurnTime));
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (nextAction?.myType != myType) myCharacter!.myMoveAgent.UpdateRotation();
    }
}

/// <summary>A turn that something forces on the character, also on the own one.</summary>
public class RestrictTurnAction : TurnAction
{
    protected override void StartImpl() => Turn();
}
