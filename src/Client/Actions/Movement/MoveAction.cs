using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>A straight move. The local player's own moves are predicted, so they have started already.</summary>
public class MoveAction : CharacterAction
{
    /// <summary>Distance of a move without a destination: farther than anyone runs.</summary>
    public const float UnlimitedDistance = 10000;

    const float TurnTimeAfterStop = 0.15f;

    MoveAgent Agent => myCharacter!.myMoveAgent;

    protected override void StartImpl()
    {
        var move = (MoveActionEntity)myEntity;
        if (move.UserMove && myCharacter == MeManager.MainCharacter) return;
        Agent.Move(move.Rush, move.StartPos, Space.NormalizeOrZero(move.Dir), UnlimitedDistance, Formula.Int2Float(move.Speed),
            move.Acc, move.Dec, move.StartSpd, move.NSpd, move.NDir, move.StartTime, Formula.Int2Float(move.TurnTime));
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

/// <summary>A walk along a path. If the action arrives late, the character continues from where it should be by now.</summary>
public class NavMoveAction : CharacterAction
{
    const float LateThresholdSeconds = 0.5f;

    /// <summary>Index of the path point where the current segment starts.</summary>
    int myIndex;

    NavMoveActionEntity myNavEntity => (NavMoveActionEntity)myEntity;
    MoveAgent Agent => myCharacter!.myMoveAgent;
    float Speed => Formula.Int2Float(myNavEntity.Speed);

    protected override void StartImpl()
    {
        var startTime = myNavEntity.StartTime;
        var hasPathLeft = myNavEntity.Path.Count > 1;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(startTime);
        if (elapsed > LateThresholdSeconds)
        {
            hasPathLeft = CatchUp(elapsed);
            startTime = TimeManager.Instance.GetTime();
        }
        if (hasPathLeft) MoveByPath(startTime);
        else myShouldEnd = true;
    }

    /// <summary>Moves the character to where the walk has taken it so far.</summary>
    /// <returns>Whether any of the path is left.</returns>
    bool CatchUp(float elapsed)
    {
        DebugUtils.AssertPositive(Speed, nameof(Speed));
        var path = myNavEntity.Path;
        var remaining = elapsed * Speed;
        for (myIndex = 0; myIndex < path.Count - 1; myIndex++)
        {
            var length = Vector3.Distance(path[myIndex], path[myIndex + 1]);
            if (remaining < length)
            {
                path[myIndex] = Vector3.Lerp(path[myIndex], path[myIndex + 1], remaining / length);
                myCharacter!.Obj.Position = path[myIndex];
                return true;
            }
            remaining -= length;
        }
        if (path.Count > 0) myCharacter!.Obj.Position = path[^1];
        return false;
    }

    void MoveByPath(long startTime)
    {
        var from = myNavEntity.Path[myIndex];
        var segment = myNavEntity.Path[myIndex + 1] - from;
        var length = segment.Length();
        if (length < Const.Epsilon) UpdateImpl();
        else
            Agent.Move(rush: false, from, segment / length, length, Speed, acc: 0, dec: 0, startSpd: 0, nSpd: 0, nDir: Vector3.Zero,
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

/// <summary>A slide that slows down to a stop.</summary>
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

/// <summary>
/// Turns the character until the action ends; then it faces its running direction again. The local player's character has already turned.
/// </summary>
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

/// <summary>A forced turn, which also applies to the local player's character.</summary>
public class RestrictTurnAction : TurnAction
{
    protected override void StartImpl() => Turn();
}
