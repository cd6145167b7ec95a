using System.Numerics;
using Common;
using Engine;

namespace Client;

// Objects that move automatically. Their positions are calculated from a path and a start time, so that they are the same on all clients.

/// <summary>A ball that rolls where it is pushed, or along its track if it has one.</summary>
public sealed class BallObject : MyGameObject, IBattleObject
{
    const int Health = 100000;

    /// <summary>Slower balls are harmless and silent.</summary>
    const float MinRollingSpeed = 3;

    /// <summary>The speed at which a ball sinks after it has rolled over an edge, in cells per second.</summary>
    const float SinkSpeed = 3;

    IAnimation? track;
    long? movementStartTime;
    float sinkDepth;

    public MyBallInfo myBallInfo;

    /// <summary>The part that rotates around the centre of the ball. If the rest rotated too, it would pass through the floor.</summary>
    public SceneObject? myLook;

    public SceneObject? myWhileFast, myStruckTrigger;

    public event Action<IBattleObject>? OnHpUpdated { add { } remove { } }

    public override int myClassId => myBallInfo.ClassId;
    BallEntity Entity => (BallEntity)myEntity!;

    public override void DoStart()
    {
        base.DoStart();
        track = AnimationManager.Instance.GetAnimationData(Entity.BallInfo.TrackName);
        if (Entity.Moving) movementStartTime = Entity.StartTime;
    }

    /// <summary>Starts a roll, which replaces the current one.</summary>
    public void StartRoll(Vector3 dir, Vector3 startPos, long startTime, float length)
    {
        Entity.Roll(dir, startPos, startTime, length);
        movementStartTime = startTime;
        if (Entity.SpeedAfter(0) > MinRollingSpeed) TriggerManager.Play(myStruckTrigger, Obj);
    }

    protected override void EachFrame()
    {
        if (movementStartTime is not { } startTime) return;
        var seconds = TimeManager.Instance.CalcTimeElapsed(startTime);
        if (track == null) Roll(seconds);
        else FollowTrack(track, seconds * Entity.BallInfo.AnimSpeed);
    }

    void FollowTrack(IAnimation track, float time)
    {
        if (time >= track.GetTotalTime()) movementStartTime = null;
        else track.ApplyTo(Obj, time);
    }

    void Roll(float seconds)
    {
        var previousPosition = Obj.Position;
        var speed = Entity.SpeedAfter(seconds);
        if (myDestroying) sinkDepth += SinkSpeed * Time.Delta;
        Obj.Position = Entity.PositionAfter(seconds) - new Vector3(0, sinkDepth, 0);
        myWhileFast?.Active = speed > MinRollingSpeed && !myDestroying;
        if (speed == 0 && !myDestroying) movementStartTime = null;
        if (myLook != null) RotateByRolling(myLook, (Obj.Position - previousPosition) with { Y = 0 });
    }

    /// <summary>Rotates a ball according to the distance that it has rolled.</summary>
    static void RotateByRolling(SceneObject ball, Vector3 movement)
    {
        var length = movement.Length();
        if (length <= 0.0001f) return;
        var axis = Vector3.Cross(Vector3.UnitY, movement / length);
        ball.LocalRotation = Quaternion.CreateFromAxisAngle(axis, length / ball.LocalPosition.Y) * ball.LocalRotation;
    }

    public MyGameObject GetObject() => this;
    public int GetFaction() => Const.WEAPON_FACTION;
    public int GetHp() => Health;
    public Dictionary<PropType, int> GetBattlePropDict() => Entity.BallInfo.BattlePropDict;
    public void HandleActionList(List<ActionEntity?> actionList) { }
}

/// <summary>An object that performs actions and can be hit.</summary>
public class ActionBattleObject : MyGameObject, IAnimatorObject, IBattleObject, IActionAgentObject
{
    const string Damage = "damage", DamageAgain = "damage 0";
    const float FadeSeconds = 0.1f;

    public MyEntityInfo myActionBattleInfo;
    public Animator? myAnimator;
    public ActionAgent myActionAgent;

    public event Action<IBattleObject>? OnHpUpdated { add { } remove { } }

    public override int myClassId => myActionBattleInfo.ClassId;
    public ActionBattleEntity? myActionBattleEntity => myEntity as ActionBattleEntity;

    public MyGameObject GetObject() => this;
    public ActionAgent GetActionAgent() => myActionAgent;
    public Animator? GetAnimator() => myAnimator;
    public int GetFaction() => Const.MonsterFaction;
    public int GetHp() => myActionBattleEntity!.Hp;
    public void SetHp(int hp) => myActionBattleEntity!.Hp = hp;
    public Dictionary<PropType, int> GetBattlePropDict() => myActionBattleEntity!.ActionBattleInfo.PropDict;

    /// <summary>Alternates between two identical animation states, so that each hit starts the animation from its beginning.</summary>
    public void HandleOnDamage(IBattleObject? source, int damageValue, bool playDamageAnimation)
    {
        if (myAnimator == null || !playDamageAnimation) return;
        var state = myAnimator.GetCurrentState();
        var isHurt = state.Name == Damage;
        // Don't restart an animation that loops or has only just begun.
        var isAlreadyShown = isHurt ? state.Loops : myAnimator.IsFading() && myAnimator.GetNextState().Name == Damage;
        if (!isAlreadyShown) myAnimator.CrossFade(isHurt ? DamageAgain : Damage, FadeSeconds);
    }

    public void HandleActionList(List<ActionEntity?> actionList)
    {
        foreach (var action in actionList.OfType<ActionEntity>()) myActionAgent.DoAction(action);
    }
}

/// <summary>A robot that drives round its track forever.</summary>
public sealed class SweepRobotObject : ActionBattleObject
{
    public SceneObject? myDestroyEffectPrefab;

    public SweepRobotEntity? mySweepRobotEntity => myEntity as SweepRobotEntity;

    /// <summary>The time at which the robot started its current movement, in real seconds.</summary>
    public double StartTime { get; private set; }

    public IAnimation? Track { get; private set; }

    public override void DoStart()
    {
        base.DoStart();
        Track = AnimationManager.Instance.GetAnimationData(mySweepRobotEntity!.SweepRobotInfo.AnimationTrackName);
        SyncStartTime();
    }

    public override void DoRemove(bool immediate)
    {
        base.DoRemove(immediate);
        TriggerManager.Play(myDestroyEffectPrefab, Obj);
    }

    public void RestartMove(long startTime, float startAnimTime, float speed)
    {
        var entity = mySweepRobotEntity!;
        entity.StartTime = startTime;
        entity.StartAnimTime = startAnimTime;
        entity.Speed = speed;
        SyncStartTime();
    }

    void SyncStartTime() => StartTime = Time.RealSeconds - TimeManager.Instance.CalcTimeElapsed(mySweepRobotEntity!.StartTime);

    protected override void EachFrame()
    {
        if (myDestroying || mySweepRobotEntity is not { } entity) return;
        var trackLength = Track?.GetTotalTime() ?? 0;
        if (trackLength <= 0) return;
        var trackTime = entity.StartAnimTime + (float)(Time.RealSeconds - StartTime) * entity.Speed;
        Track!.ApplyTo(Obj, trackTime % trackLength);
    }
}

/// <summary>An object that moves to and fro or in circles, and sometimes rushes.</summary>
public sealed class PatrolSkillObject : MyGameObject, IAnimatorObject, IBattleObject
{
    /// <summary>The clock error that is tolerated before the object jumps to its correct position.</summary>
    const float MaxClockDriftSeconds = 0.2f;

    SceneObject? myDieTrigger, myRushTrigger;
    double myStartTime;

    public MyPatrolSkillInfo myPatrolSkillInfo;
    public Animator? myAnimator;
    public SceneObject? myDieTriggerPrefab, myDamageTriggerPrefab, myRushTriggerPrefab;

    /// <summary>Sounds and effects that are only active while the object moves without rushing.</summary>
    public SceneObject? myCalm;

    public event Action<IBattleObject>? OnHpUpdated { add { } remove { } }

    public override int myClassId => myPatrolSkillInfo.ClassId;
    public PatrolSkillEntity? myPatrolEntity => myEntity as PatrolSkillEntity;

    /// <summary>The position on the track, in seconds.</summary>
    public float TrackTime => myPatrolEntity!.TrackTimeAfter((float)(Time.Seconds - myStartTime));

    /// <summary>The time at which the movement started, by this client's clock.</summary>
    double LocalStartTime => Time.Seconds - TimeManager.Instance.CalcTimeElapsed(myPatrolEntity!.StartTime);

    public override void DoStart()
    {
        base.DoStart();
        myStartTime = LocalStartTime;
        UpdateRunEffects();
        Show(ref myDieTrigger, myDieTriggerPrefab, myPatrolEntity!.Die);
    }

    protected override void EachFrame()
    {
        if (myPatrolEntity is not { Paused: false } entity) return;
        if (Math.Abs(myStartTime - LocalStartTime) > MaxClockDriftSeconds) myStartTime = LocalStartTime;
        (Obj.Position, Obj.Rotation) = entity.SampleTrack(TrackTime);
    }

    public void Move(long startTime, float startTrackTime, bool startForward, bool rush)
    {
        myPatrolEntity!.Resume(startTime, startTrackTime, startForward, rush);
        myStartTime = LocalStartTime;
        Relive();
        UpdateRunEffects();
    }

    /// <summary>Stops the object where the client shows it, because the server sends no position.</summary>
    public void Stop()
    {
        myPatrolEntity!.Pause(TrackTime);
        UpdateRunEffects();
    }

    public void Die()
    {
        myPatrolEntity!.Die = true;
        Show(ref myDieTrigger, myDieTriggerPrefab, isOn: true);
    }

    public void Relive()
    {
        myPatrolEntity!.Die = false;
        Show(ref myDieTrigger, myDieTriggerPrefab, isOn: false);
    }

    void UpdateRunEffects()
    {
        var entity = myPatrolEntity!;
        Show(ref myRushTrigger, myRushTriggerPrefab, entity is { Rush: true, Paused: false });
        myCalm?.Active = entity is { Rush: false, Paused: false };
    }

    void Show(ref SceneObject? trigger, SceneObject? template, bool isOn)
    {
        TriggerManager.EndTrigger(trigger);
        trigger = isOn ? TriggerManager.Play(template, Obj) : null;
    }

    public MyGameObject GetObject() => this;
    public Animator? GetAnimator() => myAnimator;
    public int GetFaction() => Const.MonsterFaction;
    public int GetHp() => 1;
    public void HandleOnDamage(IBattleObject? source, int damageValue, bool playDamageAnimation) =>
        TriggerManager.Play(myDamageTriggerPrefab, Obj);

    public void HandleActionList(List<ActionEntity?> actionList) { }
}

static class TrackExtensions
{
    /// <summary>Moves an object to the position and rotation that the track has at a time.</summary>
    public static void ApplyTo(this IAnimation track, SceneObject obj, float time)
    {
        track.Sample(time, out var pos, out var rot, out _);
        (obj.Position, obj.Rotation) = (pos, rot);
    }
}
