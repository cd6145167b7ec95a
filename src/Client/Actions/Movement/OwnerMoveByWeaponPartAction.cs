/*
 * Places the character on a track according to the time elapsed, after an optional delay.
 * StartImpl loads the track and disables the local player's MoveAgent, which would otherwise
 * compete for the position. UpdateImpl then writes the pose directly, and EndImpl ends the
 * weapon's WeaponPartFixed action and requests movement again.
 */
using Common;

namespace Client;

/// <summary>The character is pulled along by the hook of its own weapon.</summary>
public class OwnerMoveByWeaponPartAction : CharacterAction
{
    IAnimation? myTrack;
    bool Started;

    OwnerMoveByWeaponPartActionEntity myMoveActionEntity => (OwnerMoveByWeaponPartActionEntity)myEntity;
    bool IsLocalPlayer => myCharacter == MeManager.MainCharacter;

    protected override void StartImpl()
    {
        var move = myMoveActionEntity;
        if (move.TrackName.Length > 0) myTrack = AnimationManager.Instance.GetAnimationData(move.TrackName);
        Started = move.StartDelay <= 0;
        if (IsLocalPlayer) myCharacter!.myMoveAgent.SetMoveEnable(false);
        TriggerManager.Instance?.ExecuteTrigger(move.TriggerId, myCharacter!.Obj, null);
    }

    protected override void UpdateImpl()
    {
        var move = myMoveActionEntity;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(move.StartTime);
        if (!Started)
        {
            if (elapsed < move.StartDelay) return;
            Started = true;
            // Restarts the clock in the entity, or the delay would count as travel time and the
            // character would jump ahead.
            move.StartTime = TimeManager.Instance.GetTime();
            elapsed = 0;
        }
        var obj = myCharacter!.Obj;
        (obj.Position, obj.Rotation) = myTrack.GetPose(move.StartPos, move.Rot, move.MoveSpeed * elapsed, move.MaxLength);
        // Testing the speed first avoids a division by zero. A length of 6 at speed 12 ends after
        // 0.5 seconds.
        myShouldEnd |= move.MoveSpeed <= 0 || elapsed >= move.MaxLength / move.MoveSpeed;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myCharacter!.myEquipAgent.myWeapon?.myActionAgent.EndActionByType(MyActionType.WeaponPartFixed, isBreak: true);
        if (IsLocalPlayer) myCharacter.myMoveAgent.SetMoveEnable(true);
    }
}
