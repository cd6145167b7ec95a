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
