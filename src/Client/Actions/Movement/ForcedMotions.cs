using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

// Ways that the server has decided. Each ends on the end point that its record tells, whatever stood in the way here.

/// <summary>
/// A push over the floor. It runs from where the character is seen to where the server has him come to rest, in the server's time.
/// </summary>
public class KnockBackAction : CharacterAction
{
    Vector3 myDir;
    float myDist, myLength, myFinalLength, mySpeed, myAcceleration;
    double myStartTime;

    KnockBackActionEntity myKnockBackEntity => (KnockBackActionEntity)myEntity;
    Vector3 End => myKnockBackEntity.Pos + myKnockBackEntity.Dir * (myKnockBackEntity.Length + myKnockBackEntity.AccelerateLength);

    protected override void StartImpl()
    {
        var push = myKnockBackEntity;
        var from = myCharacter!.Obj.Position;
        DebugUtils.AssertPositive(push.Speed, nameof(push.Speed));
        myCharacter.myMoveAgent.Halt();
        var way = End - from;
        myFinalLength = way.Length();
        myLength = push.Length > Const.Epsilon ? Vector3.Distance(push.Pos + push.Dir * push.Length, from) : 0;
        if (myFinalLength < Const.Epsilon)
        {
            myShouldEnd = true;
            return;
        }
        myDir = way / myFinalLength;
        mySpeed = push.Length > Const.Epsilon ? myLength / (push.Length / push.Speed) : push.Speed;
        if (push.AccelerateLength > 0) myAcceleration = -mySpeed * mySpeed / (2 * (myFinalLength - myLength));
        myStartTime = Time.Seconds;
        if (CanPlayKnockBack) AddEffects(TriggerManager.Play(TriggerManager.Instance?.myKnockbackTrigger, myCharacter.Obj));
    }

    /// <summary>Who lies flat, sees stars, swims or hides in a box goes on doing so while he is pushed.</summary>
    bool CanPlayKnockBack => !myActionAgent.IsCurrentActionType(MyActionType.Covered)
        && !myActionAgent.IsCurrentActionType(MyActionType.InDeepWater)
        && !myActionAgent.GetActions<StatusAction>().Exists(status => status.Poses);

    protected override void UpdateImpl()
    {
        var elapsed = (float)(Time.Seconds - myStartTime);
        var covered = elapsed * mySpeed;
        if (covered >= myLength && myKnockBackEntity.AccelerateLength > Const.Epsilon)
        {
            var braking = elapsed - myLength / mySpeed;
            if (mySpeed + myAcceleration * braking <= 0)
            {
                myShouldEnd = true;
                return;
            }
            covered = myLength + mySpeed * braking + myAcceleration * braking * braking / 2;
        }
        covered = MathF.Min(myFinalLength, covered);
        myCharacter!.myMoveAgent.DoMove(myDir * (covered - myDist), onGround: true, allowSplit: true);
        myDist = covered;
        if (covered < myFinalLength) return;
        myShouldEnd = true;
        // By the clock of the match it lasts a little longer. Until then he would sit there.
        EndEffects();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (HasExpired) myCharacter!.SetPosition(End);
    }
}

/// <summary>A flight straight on in a low arc, in which the character kicks and spins.</summary>
public class LinearFlyAction : CharacterAction, IPositionAction
{
    /// <summary>How high the arc rises, as a share of its length.</summary>
    const float ArcHeightFraction = 0.18f;

    Vector3 myDir;
    float myDist, startHeight;

    LinearFlyActionEntity myLinearFlyEntity => (LinearFlyActionEntity)myEntity;
    MoveAgent Agent => myCharacter!.myMoveAgent;

    protected override void StartImpl()
    {
        var fly = myLinearFlyEntity;
        Agent.Halt();
        myDir = Space.ToDirection(fly.Rot);
        startHeight = MathF.Max(0, myCharacter!.Obj.Position.Y - fly.Pos.Y);
        (myCharacter.Obj.Position, myCharacter.Obj.Rotation) = (fly.Pos, fly.Rot);
        myCharacter.myAnimationController.OnCatched();
        Fly(fly.Speed * TimeManager.Instance.CalcTimeElapsed(fly.StartTime));
    }

    protected override void UpdateImpl()
    {
        Agent.SetRotation(myCharacter!.Obj.Rotation * Space.Rotation(0, Time.Delta * myLinearFlyEntity.RotSpeed, 0));
        Fly(myLinearFlyEntity.Speed * Time.Delta);
    }

    void Fly(float way)
    {
        way = MathF.Min(way, myLinearFlyEntity.Length - myDist);
        Agent.DoMove(myDir * way, onGround: false, allowSplit: true);
        myDist += way;
        myShouldEnd |= myDist >= myLinearFlyEntity.Length;
        var left = myLinearFlyEntity.Length <= 0 ? 0 : 1 - myDist / myLinearFlyEntity.Length;
        var height = (startHeight + 4 * ArcHeightFraction * myLinearFlyEntity.Length * (1 - left)) * left;
        myCharacter!.Obj.Position = myCharacter.Obj.Position with { Y = myLinearFlyEntity.Pos.Y + height };
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myCharacter!.myAnimationController.OnCatchedEnd();
        myCharacter.Obj.Rotation = myLinearFlyEntity.Rot;
        if (HasExpired) myCharacter.SetPosition(myLinearFlyEntity.Pos + myDir * myLinearFlyEntity.Length);
        // A flight that something breaks off ends on the floor as well, and not on whoever is below.
        else myCharacter.SetPosition(Agent.myNavAgent.Nearest(Utils.ToGround(myCharacter.Obj.Position)));
    }

    public void UpdatePos(Vector3 pos, ActionEntity entity)
    {
        if (entity is not LinearFlyActionEntity other) return;
        var fly = myLinearFlyEntity;
        fly.Length = other.Length;
        fly.StartTime = other.StartTime;
        fly.Pos = other.Pos;
        myDist = 0;
        myCharacter!.SetPosition(other.Pos + myDir * TimeManager.Instance.CalcTimeElapsed(other.StartTime) * fly.Speed);
    }
}

/// <summary>A leap or a roll that a skill makes.</summary>
public class SkillMoveAction : CharacterAction, IPositionAction
{
    Vector3 NDir, target;
    float Length, PreLength, myMoveSpeed, myMoveAcc;
    double StartTime;

    SkillMoveActionEntity mySkillActionEntity => (SkillMoveActionEntity)myEntity;

    protected override void StartImpl()
    {
        var move = mySkillActionEntity;
        var character = myCharacter!;
        character.myMoveAgent.Halt();
        var way = move.Local ? move.Pos : move.Pos - character.Obj.Position;
        if (move.LocalDir) way = Space.Rotate(character.Obj.Rotation, way);
        Length = way.Length();
        NDir = Space.Normal(way);
        target = character.Obj.Position + way;
        StartTime = Time.Seconds;
        (myMoveSpeed, myMoveAcc) = move.Time > 0 ? (Length / move.Time, 0) : (move.Speed, move.Acceleration);
        if (!move.NavMove) character.myMoveAgent.SetMoveEnable(false);
        AddEffects(TriggerManager.Play(move.EffectId, character.Obj));
    }

    protected override void UpdateImpl()
    {
        var elapsed = (float)(Time.Seconds - StartTime);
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
        var flies = !mySkillActionEntity.NavMove;
        if (HasExpired) character.SetPosition(target);
        // A leap that something breaks off may be above a wall.
        else if (flies) character.SetPosition(character.myMoveAgent.myNavAgent.Nearest(character.Obj.Position));
        if (flies) character.myMoveAgent.SetMoveEnable(true);
    }

    /// <summary>A leap goes where it was aimed.</summary>
    public void UpdatePos(Vector3 pos, ActionEntity entity) { }
}

/// <summary>A move along a recorded track.</summary>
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

    protected float AnimTime(float speed) => (float)(Time.RealSeconds - myStartTime) * speed;

    /// <summary>Whoever is led along a track doesn't walk meanwhile.</summary>
    protected void SetMoveEnabled(bool may) => (myObject as MyCharacter)?.myMoveAgent.SetMoveEnable(may);
}

/// <summary>A move to a place along a track, which is turned and stretched so that it ends there.</summary>
public class AnimationMoveAction : TrackAction
{
    Vector3 StartPos, TrackStartPos, PrePos;
    Quaternion StartRot;
    float LengthScale;

    AnimationMoveActionEntity myActionEntity => (AnimationMoveActionEntity)myEntity;

    protected override void StartImpl()
    {
        var move = myActionEntity;
        Begin(move.AnimationTrackName);
        StartPos = PrePos = myObject.Obj.Position;
        if (Track == null) return;
        Track.Sample(0, out var first, out _, out _);
        Track.Sample(Track.GetTotalTime(), out var last, out _, out _);
        TrackStartPos = move.UseStandardStartPos ? Vector3.Zero : first;
        var track = (move.UseStandardEndPos ? Const.STANDARD_TRACK_END_POS : last) - TrackStartPos;
        var way = move.Pos - StartPos;
        StartRot = Space.RotationBetween(track, way);
        // A track that ends where it begins can't be stretched.
        LengthScale = track.Length() < Const.Epsilon ? 1 : way.Length() / track.Length();
        if (!move.NavMove) SetMoveEnabled(false);
        AddEffects(TriggerManager.Play(move.EffectId, myObject.Obj));
    }

    /// <returns>Whether the track is over.</returns>
    public bool GetRealtimePos(out Vector3 pos, out Quaternion rot) => GetRealtimePos(AnimTime(myActionEntity.Speed), out pos, out rot);

    public bool GetRealtimePos(float animTime, out Vector3 pos, out Quaternion rot)
    {
        Track!.Sample(animTime, out var at, out var turn, out _);
        pos = StartPos + Space.Rotate(StartRot, (at - TrackStartPos) * LengthScale);
        rot = StartRot * turn;
        return animTime >= Track.GetTotalTime();
    }

    protected override void UpdateImpl()
    {
        if (Track == null) return;
        myShouldEnd |= GetRealtimePos(out var pos, out var rot);
        var walker = myActionEntity.NavMove ? myObject as MyCharacter : null;
        if (walker != null) walker.myMoveAgent.DoMove(pos - PrePos, onGround: true, allowSplit: true);
        else myObject.Obj.Position = pos;
        PrePos = pos;
        if (myActionEntity.UseRot) myObject.Obj.Rotation = rot;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        UpdateImpl();
        if (!myActionEntity.NavMove) SetMoveEnabled(true);
    }
}

/// <summary>A move along a track as it was recorded, perhaps for ever.</summary>
public class AnimationGlobalMoveAction : TrackAction
{
    AnimationGlobalMoveActionEntity myActionEntity => (AnimationGlobalMoveActionEntity)myEntity;

    protected override void StartImpl()
    {
        Begin(myActionEntity.AnimationTrackName);
        SetMoveEnabled(false);
    }

    /// <returns>Whether the track is over.</returns>
    public bool GetRealtimePos(out Vector3 pos, out Quaternion rot) => GetRealtimePos(AnimTime(myActionEntity.Speed), out pos, out rot);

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

/// <summary>The hook of his own weapon drags somebody along.</summary>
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

/// <summary>Somebody is suddenly elsewhere. What he does there goes on, if it knows how; else he only stands there.</summary>
public class TransferAction : BaseAction
{
    protected override void StartImpl()
    {
        var transfer = (TransferActionEntity)myEntity;
        var moving = myActionAgent.GetActions<IPositionAction>();
        foreach (var action in moving)
        {
            var goesOn = transfer.ActionList.Find(entity => entity?.Cookie == ((BaseAction)action).myCookie);
            if (goesOn != null) action.UpdatePos(transfer.Pos, goesOn);
        }
        if (moving.Count > 0) return;
        Show();
        myObject.SetPosition(transfer.Pos);
        Show();

        void Show() => TriggerManager.Play(TriggerManager.Instance?.myTransferTrigger, myObject.Obj);
    }
}
