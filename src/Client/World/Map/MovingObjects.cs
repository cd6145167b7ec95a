using Common;
using Engine;

namespace Client;

// Objects that move automatically. Their positions are calculated from a path and a start time, so that they are the same on all clients.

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

static class TrackExtensions
{
    /// <summary>Moves an object to the position and rotation that the track has at a time.</summary>
    public static void ApplyTo(this IAnimation track, SceneObject obj, float time)
    {
        track.Sample(time, out var pos, out var rot, out _);
        (obj.Position, obj.Rotation) = (pos, rot);
    }
}
