using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Moves the local player's character. Movement starts immediately, computed in the same way as on the server; if the server rejects it,
/// the character stops or turns back. Directions are unit vectors.
/// </summary>
partial class MeManager
{
    /// <summary>The distance of a move without a destination, and the length of the direction vectors in requests to the server.</summary>
    const float UnlimitedDistance = 10000;

    Vector3 lastDir;
    bool lastRush;

    /// <summary>Whether the player holds a direction, even if the character can't move now.</summary>
    bool wantsToMove;

    /// <summary>The character's speed when its last move started.</summary>
    int lastSpeed;

    Routine? resumeRoutine;

    MoveAgent Agent => MyCharacter!.myMoveAgent;
    Vector3 CharacterPosition => MyCharacter!.Obj.Position;

    /// <summary>Moves the character, or only turns it while it can't move.</summary>
    public void TryMove(Vector3 dir)
    {
        wantsToMove = true;
        lastDir = dir;
        Unfollow(MyCharacter!);
        Follow(MyCharacter!);
        if (CanMove()) Move(dir, false);
        else
        {
            TryTurn(dir);
            StopTurn();
        }
    }

    public void Stop()
    {
        if (!wantsToMove) return;
        wantsToMove = false;
        Unfollow(MyCharacter!);
        Agent.Stop(CharacterPosition, allowSlide: true);
        OperStop.DoOperation(CharacterPosition, Agent.mySlideDec, Agent.myStartNSpd * Agent.myStartNDir);
    }

    public bool CanMove() => MyCharacter!.myActionAgent.CanDoAction(MyActionType.Move);

    public void TryTurn(Vector3 dir)
    {
        if (MyCharacter.OrNull()?.CanTurn() == true) Turn(dir);
    }

    public void StopTurn()
    {
        if (!MyCharacter.IsAlive()) return;
        MyCharacter.myActionAgent.EndActionByType(MyActionType.Turn, isBreak: true);
        OperStopTurn.DoOperation();
    }

    public void SecondaryMove(Vector3 dir) => OperSecondaryMove.DoOperation(CharacterPosition, dir);
    public void SecondaryMoveEnd() => OperSecondaryMoveEnd.DoOperation();

    void Move(Vector3 dir, bool rush)
    {
        lastRush = rush;
        if (MyCharacter!.myActionAgent.IsCurrentActionType(MyActionType.Turn) && !MyCharacter.CanMultiJoystick()) StopTurn();
        lastSpeed = CharacterEntity!.GetSpeed(rush);
        Agent.Move(rush, CharacterPosition, dir, UnlimitedDistance, TimeManager.Instance.GetTime(), -1);
        OperMove.DoOperation(
            rush, CharacterPosition, dir * UnlimitedDistance,
            Agent.myAcc, Agent.myStartSpd, Agent.myDec, Agent.myStartNSpd, Agent.myStartNDir, StopIfRejected);
    }

    void StopIfRejected(ActionResponse? response, int errCode)
    {
        if (errCode != 0 && MyCharacter.IsAlive()) Agent.Stop(CharacterPosition, allowSlide: false);
    }

    void Turn(Vector3 dir)
    {
        var previousRotation = MyCharacter!.Obj.Rotation;
        Agent.Turn(dir, -1);
        OperTurn.DoOperation(dir, (_, errCode) =>
        {
            if (errCode != 0 && MyCharacter.IsAlive()) Agent.SetRotation(previousRotation);
        });
    }

    // ---- events that change the movement while the player holds a direction

    void Follow(MyCharacter character)
    {
        character.myActionAgent.OnActionStart += ActionStarted;
        character.myActionAgent.OnActionEnd += ActionEnded;
        character.myCharacterEntity!.OnPropUpdated += PropsChanged;
        character.myMoveAgent.OnMoveDeviation += MoveDeviated;
    }

    void Unfollow(MyCharacter character)
    {
        character.myActionAgent.OnActionStart -= ActionStarted;
        character.myActionAgent.OnActionEnd -= ActionEnded;
        if (character.myCharacterEntity is { } entity) entity.OnPropUpdated -= PropsChanged;
        character.myMoveAgent.OnMoveDeviation -= MoveDeviated;
    }

    void MoveDeviated(MyCharacter character) => Move(lastDir, lastRush);

    void PropsChanged(CharacterEntity entity)
    {
        if (Agent.myMoving && entity.GetSpeed(lastRush) != lastSpeed) Move(lastDir, lastRush);
    }

    void ActionStarted(SceneObject obj, BaseAction action)
    {
        if (action.myType is MyActionType.MovableSkill or MyActionType.MovableSkillEnd && Agent.myMoving) Move(lastDir, false);
    }

    /// <summary>Resumes the movement, because the action that prevented it may have ended.</summary>
    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (resumeRoutine is not { IsRunning: true } && !Agent.myMoving) resumeRoutine = Run(ResumeMove());
    }

    IEnumerator ResumeMove()
    {
        yield return null;
        if (wantsToMove && MyCharacter.IsAlive() && !Agent.myMoving && CanMove()) Move(lastDir, false);
    }
}
