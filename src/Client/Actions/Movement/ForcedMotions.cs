using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

// Movements decided by the server. Each ends at the end point given by its action entity, even if an obstacle stopped it on this client.

/// <summary>
/// A push along the ground. It starts where this client shows the character, but ends at the server's end point and takes the same time.
/// </summary>
public class KnockBackAction : CharacterAction
{
    Vector3 myDir;
    float myDist, myLength, myFinalLength, mySpeed, myAcceleration;
    double myStartTime;

    KnockBackActionEntity myKnockBackEntity => (KnockBackActionEntity)myEntity;
    Vector3 EndPosition => myKnockBackEntity.Pos + myKnockBackEntity.Dir * (myKnockBackEntity.Length + myKnockBackEntity.AccelerateLength);

    protected override void StartImpl()
    {
        var push = myKnockBackEntity;
        var from = myCharacter!.Obj.Position;
        DebugUtils.AssertPositive(push.Speed, nameof(push.Speed));
        myCharacter.myMoveAgent.Halt();
        var toEnd = EndPosition - from;
        myFinalLength = toEnd.Length();
        myLength = push.Length > Const.Epsilon ? Vector3.Distance(push.Pos + push.Dir * push.Length, from) : 0;
        if (myFinalLength < Const.Epsilon)
        {
            myShouldEnd = true;
            return;
        }
        myDir = toEnd / myFinalLength;
        mySpeed = push.Length > Const.Epsilon ? myLength / (push.Length / push.Speed) : push.Speed;
        if (push.AccelerateLength > 0) myAcceleration = -mySpeed * mySpeed / (2 * (myFinalLength - myLength));
        myStartTime = Time.Seconds;
        if (CanPlayKnockBack) AddEffects(TriggerManager.Play(TriggerManager.Instance?.myKnockbackTrigger, myCharacter.Obj));
    }

    /// <summary>
    /// False for characters that are flattened, stunned, swimming or hiding under a weapon: they keep that pose while pushed.
    /// </summary>
    bool CanPlayKnockBack => !myActionAgent.IsCurrentActionType(MyActionType.Covered)
        && !myActionAgent.IsCurrentActionType(MyActionType.InDeepWater)
        && !myActionAgent.GetActions<StatusAction>().Exists(status => status.ControlsPose);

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
        // The action ends slightly later, by match time. End its effect now, or the character would keep this pose until then.
        EndEffects();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (HasExpired) myCharacter!.SetPosition(EndPosition);
    }
}

/// <summary>A straight flight in a low arc, during which the character kicks and spins.</summary>
public class LinearFlyAction : CharacterAction, IPositionAction
{
    /// <summary>Height of the arc as a fraction of its length.</summary>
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

    void Fly(float distance)
    {
        distance = MathF.Min(distance, myLinearFlyEntity.Length - myDist);
        Agent.DoMove(myDir * distance, onGround: false, allowSplit: true);
        myDist += distance;
        myShouldEnd |= myDist >= myLinearFlyEntity.Length;
        var remaining = myLinearFlyEntity.Length <= 0 ? 0 : 1 - myDist / myLinearFlyEntity.Length;
        var height = (startHeight + 4 * ArcHeightFraction * myLinearFlyEntity.Length * (1 - remaining)) * remaining;
        myCharacter!.Obj.Position = myCharacter.Obj.Position with { Y = myLinearFlyEntity.Pos.Y + height };
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myCharacter!.myAnimationController.OnCatchedEnd();
        myCharacter.Obj.Rotation = myLinearFlyEntity.Rot;
        if (HasExpired) myCharacter.SetPosition(myLinearFlyEntity.Pos + myDir * myLinearFlyEntity.Length);
        // If the flight was interrupted, put the character on free ground, not on top of another character.
        else myCharacter.SetPosition(Agent.myNavAgent.FindNearestWalkable(Utils.ToGround(myCharacter.Obj.Position)));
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

/// <summary>A leap or roll that is part of a skill.</summary>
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
        if (isFlying) character.myMoveAgent.SetMoveEnable(true);
    }

    /// <summary>Does nothing, because a leap keeps its original target.</summary>
    public void UpdatePos(Vector3 pos, ActionEntity entity) { }
}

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

/// <summary>Moves the object to a position along a recorded track, which is rotated and scaled to end there.</summary>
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
        var trackOffset = (move.UseStandardEndPos ? Const.STANDARD_TRACK_END_POS : last) - TrackStartPos;
        var offset = move.Pos - StartPos;
        StartRot = Space.RotationBetween(trackOffset, offset);
        // A track that ends where it starts can't be scaled, so keep its size.
        LengthScale = trackOffset.Length() < Const.Epsilon ? 1 : offset.Length() / trackOffset.Length();
        if (!move.NavMove) SetMoveEnabled(false);
        AddEffects(TriggerManager.Play(move.EffectId, myObject.Obj));
    }

    /// <returns>Whether the track has ended.</returns>
    public bool GetRealtimePos(out Vector3 pos, out Quaternion rot) => GetRealtimePos(GetAnimationTime(myActionEntity.Speed), out pos, out rot);

    public bool GetRealtimePos(float animTime, out Vector3 pos, out Quaternion rot)
    {
        Track!.Sample(animTime, out var trackPos, out var trackRot, out _);
        pos = StartPos + Space.Rotate(StartRot, (trackPos - TrackStartPos) * LengthScale);
        rot = StartRot * trackRot;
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
    public bool GetRealtimePos(out Vector3 pos, out Quaternion rot) => GetRealtimePos(GetAnimationTime(myActionEntity.Speed), out pos, out rot);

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
