using System.Numerics;
using Common;
using Engine;

namespace Client;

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
    public BallEntity? myBallEntity => myEntity as BallEntity;
    BallEntity Entity => myBallEntity!;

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
