using System.Numerics;
using Common;
using Engine;

namespace Client;

// Movements decided by the server: along a recorded track, by the hook of a weapon, or as a teleport.

/// <summary>Base class for movement along a recorded track.</summary>
public abstract class TrackAction : BaseAction
{
    double myStartTime;

    protected IAnimation? Track { get; private set; }

    protected void Begin(string trackName)
    {
        Track = AnimationManager.Instance.GetAnimationData(trackName);
        if (Track == null) LogUtils.Error($"There is no track {trackName}");
        myShouldEnd |= Track == null;
        myStartTime = Time.RealSeconds - TimeManager.Instance.CalcTimeElapsed(myEntity.StartTime);
    }

    protected float GetAnimationTime(float speed) => (float)(Time.RealSeconds - myStartTime) * speed;

    /// <summary>Enables or disables walking. Characters can't walk while a track moves them.</summary>
    protected void SetMoveEnabled(bool enabled) => (myObject as MyCharacter)?.myMoveAgent.SetMoveEnable(enabled);
}

/// <summary>Moves the object along a track exactly as recorded, optionally in an endless loop.</summary>
public class AnimationGlobalMoveAction : TrackAction
{
    AnimationGlobalMoveActionEntity myActionEntity => (AnimationGlobalMoveActionEntity)myEntity;

    protected override void StartImpl()
    {
        Begin(myActionEntity.AnimationTrackName);
        SetMoveEnabled(false);
    }

    /// <returns>Whether the track has ended.</returns>
    public bool GetRealtimePos(out Vector3 pos, out Quaternion rot) =>
        GetRealtimePos(GetAnimationTime(myActionEntity.Speed), out pos, out rot);

    public bool GetRealtimePos(float animTime, out Vector3 pos, out Quaternion rot)
    {
        var total = Track!.GetTotalTime();
        Track.Sample(myActionEntity.Loop && total > 0 ? animTime % total : animTime, out pos, out rot, out _);
        return !myActionEntity.Loop && animTime >= total;
    }

    protected override void UpdateImpl()
    {
        if (Track == null) return;
        myShouldEnd |= GetRealtimePos(out var pos, out var rot);
        (myObject.Obj.Position, myObject.Obj.Rotation) = (pos, rot);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => SetMoveEnabled(true);
}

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
            move.StartTime = TimeManager.Instance.GetTime();
            elapsed = 0;
        }
        var obj = myCharacter!.Obj;
        (obj.Position, obj.Rotation) = myTrack.GetPose(move.StartPos, move.Rot, move.MoveSpeed * elapsed, move.MaxLength);
        myShouldEnd |= move.MoveSpeed <= 0 || elapsed >= move.MaxLength / move.MoveSpeed;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myCharacter!.myEquipAgent.myWeapon?.myActionAgent.EndActionByType(MyActionType.WeaponPartFixed, isBreak: true);
        if (IsLocalPlayer) myCharacter.myMoveAgent.SetMoveEnable(true);
    }
}

/// <summary>
/// Teleports the object. If running actions depend on its position, they continue from the new one; otherwise the object simply appears
/// there.
/// </summary>
public class TransferAction : BaseAction
{
    protected override void StartImpl()
    {
        var transfer = (TransferActionEntity)myEntity;
        var moving = myActionAgent.GetActions<IPositionAction>();
        foreach (var action in moving)
        {
            var continued = transfer.ActionList.Find(entity => entity?.Cookie == ((BaseAction)action).myCookie);
            if (continued != null) action.UpdatePos(transfer.Pos, continued);
        }
        if (moving.Count > 0) return;
        Show();
        myObject.SetPosition(transfer.Pos);
        Show();

        void Show() => TriggerManager.Play(TriggerManager.Instance?.myTransferTrigger, myObject.Obj);
    }
}
