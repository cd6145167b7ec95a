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
        var pos = myCharacter!.Obj.Position;
        if (Agent.myMoving) Agent.Stop(pos, allowSlide: false);
        // The player has just released the key, so the character is already sliding here, but never will on the server.
        else if (Agent.mySliding) Agent.EndSlide(pos);
    }
}

/// <summary>A forced turn, which also applies to the local player's character.</summary>
public class RestrictTurnAction : TurnAction
{
    protected override void StartImpl() => Turn();
}
