/*
 * Moves a character in a straight line over a fixed offset, computed once in StartImpl. UpdateImpl
 * derives the distance covered from the elapsed time and applies the difference from the last
 * update, through the MoveAgent if NavMove is set and directly otherwise. EndImpl settles the
 * final position and, after a direct move, requests movement again.
 */
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A leap or roll that is part of a skill.</summary>
public class SkillMoveAction : CharacterAction, IPositionAction
{
    Vector3 NDir, target;
    /// <summary>
    /// A positive Time overrides the entity's speed and acceleration: length 6 in 0.5 seconds gives
    /// speed 12 and acceleration 0.
    /// </summary>
    float Length, PreLength, myMoveSpeed, myMoveAcc;
    double StartTime;

    SkillMoveActionEntity mySkillActionEntity => (SkillMoveActionEntity)myEntity;

    protected override void StartImpl()
    {
        var move = mySkillActionEntity;
        var character = myCharacter!;
        // Must come before the offset is computed, because halting can shift a character that is
        // inside an obstacle.
        character.myMoveAgent.Halt();
        var offset = move.Local ? move.Pos : move.Pos - character.Obj.Position;
        if (move.LocalDir) offset = Space.Rotate(character.Obj.Rotation, offset);
        Length = offset.Length();
        NDir = Space.NormalizeOrZero(offset);
        target = character.Obj.Position + offset;
        StartTime = Time.Seconds;
        (myMoveSpeed, myMoveAcc) = move.Time > 0 ? (Length / move.Time, 0) : (move.Speed, move.Acceleration);
        if (!move.NavMove) character.myMoveAgent.SetMoveEnable(false);
        AddEffects(TriggerManager.Play(move.EffectId, character.Obj));
    }

    protected override void UpdateImpl()
    {
        var elapsed = (float)(Time.Seconds - StartTime);
        // Once braking has used up the speed, the formula below would run backwards. Speed 10 with
        // acceleration -20 ends here just after 0.5 seconds, 2.5 units along, even if Length is
        // greater.
        if (myMoveSpeed + elapsed * myMoveAcc < 0)
        {
            myShouldEnd = true;
            return;
        }
        var covered = MathF.Min(Length, myMoveSpeed * elapsed + myMoveAcc * elapsed * elapsed / 2);
        var step = NDir * (covered - PreLength);
        if (mySkillActionEntity.NavMove) myCharacter!.myMoveAgent.DoMove(step, onGround: true, allowSplit: true);
        else myCharacter!.Obj.Position += step;
        PreLength = covered;
        myShouldEnd |= mySkillActionEntity.Time > 0 ? elapsed >= mySkillActionEntity.Time : covered >= Length;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        var character = myCharacter!;
        var isFlying = !mySkillActionEntity.NavMove;
        if (HasExpired) character.SetPosition(target);
        // An interrupted leap may end over a wall, so move to the nearest walkable position.
        else if (isFlying) character.SetPosition(character.myMoveAgent.myNavAgent.FindNearestWalkable(character.Obj.Position));
        // Enable movement only after placing the character, because the agent takes its current
        // position as the new reference.
        if (isFlying) character.myMoveAgent.SetMoveEnable(true);
    }

    /// <summary>Does nothing, because a leap keeps its original target.</summary>
    public void UpdatePos(Vector3 pos, ActionEntity entity) { }
}
