using Common;
using Engine;

namespace Client;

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
