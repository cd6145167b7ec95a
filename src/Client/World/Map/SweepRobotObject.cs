using Common;
using Engine;

namespace Client;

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
