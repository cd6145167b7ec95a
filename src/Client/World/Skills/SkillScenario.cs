using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Plays out one use of a skill: its effects, its times and its end. Each use is an entity of the match. All effects of the skill belong to
/// it, run at its speed and find each other here by their names.
/// </summary>
public sealed class SkillScenario : MyGameObject
{
    public delegate void SkillEvent(SkillScenario skill);

    readonly Dictionary<string, SceneObject> myNamedTriggerMap = [];
    IBattleObject? mySourceObject;
    bool mySourceObjectInited, isActionEnded;

    /// <summary>None on the template of all skills that need none of their own.</summary>
    public MySkillInfo? mySkillInfo;

    public SPAssistant? myAssistant;

    /// <summary>The effect of the skill; without one, that which has the skill's number.</summary>
    public SceneObject? myTriggerPrefab;

    /// <summary>Is played when somebody ends the skill before its time.</summary>
    public SceneObject? myBreakTriggerPrefab;

    public bool myUseGlobalKillEffect = true;
    public SceneObject? myKillEffectPrefab;

    /// <summary>The names of the effects that go along when the skill jumps to another place.</summary>
    public List<string> myMoveTrigger = [];

    /// <summary>Whether the weapon of somebody who hides in grass is seen meanwhile.</summary>
    public bool myShowWeaponInGrass = true;

    public event SkillEvent? OnIntonateEnd, OnActionEnd;

    /// <summary>Who uses the skill.</summary>
    public SceneObject? mySource { get; private set; }

    public SceneObject? mySkillTarget { get; private set; }

    /// <summary>Seconds since the start, at the speed of the skill.</summary>
    public float myTimeElapsed { get; set; }

    public bool myIntonateEnd { get; set; }

    /// <summary>Whether something has broken it off.</summary>
    public bool IsBreak { get; set; }

    public override int myClassId => mySkillInfo?.ClassId ?? GetSkillID();
    public SkillEntity? mySkillEntity => myEntity as SkillEntity;

    public IBattleObject? mySourceBattleObject
    {
        get
        {
            if (!mySourceObjectInited) mySourceObject = mySource?.Get<MyGameObject>() as IBattleObject;
            mySourceObjectInited = true;
            return mySourceObject;
        }
    }

    /// <summary>What its user does is over; effects may go on.</summary>
    public bool myActionEnd
    {
        get => isActionEnded;
        set
        {
            if (isActionEnded == value) return;
            isActionEnded = value;
            if (isActionEnded) OnActionEnd?.Invoke(this);
        }
    }

    public int GetSkillID() => myEntity!.Info.ClassId;

    public override void SetSource(IWorldObject? source) => mySource = (source as MyGameObject)?.Obj;

    protected override void WhenStarted()
    {
        if (mySource != null) mySkillTarget = Obj.Get<SPPositionTarget>()?.DoCreateTarget(this);
        if (myTriggerPrefab != null) Play(myTriggerPrefab, mySource, mySkillTarget);
        else TriggerManager.Instance?.ExecuteTrigger(EffectIds.Offset + GetSkillID(), mySource, mySkillTarget, Obj);
    }

    protected override void EachFrame()
    {
        if (mySkillEntity is not { SkillInfo: var info } entity) return;
        myTimeElapsed += Time.Delta * entity.Speed;
        if (!myIntonateEnd && info.IntonateLength > 0 && myTimeElapsed > info.IntonateLength)
        {
            myIntonateEnd = true;
            OnIntonateEnd?.Invoke(this);
        }
        if (myActionEnd) return;
        if (info.ActionLength >= 0 && myTimeElapsed > info.ActionLength) myActionEnd = true;
        else if (!mySource.IsAlive() || !mySource.ActiveInTree)
        {
            IsBreak = true;
            myActionEnd = true;
        }
    }

    /// <summary>Ends what the user does, now or after some seconds. The effect of the break comes at once.</summary>
    public void NotifyEnd(float delay, bool isBreak)
    {
        IsBreak = isBreak;
        if (delay > 0) Run(EndAfter(delay));
        else myActionEnd = true;
        Play(myBreakTriggerPrefab, mySource, mySkillTarget);
    }

    IEnumerator EndAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        myActionEnd = true;
    }

    /// <summary>Lets the effects of the skill find one of them. A later one of the same name takes its place.</summary>
    public void RegistNamedTrigger(string name, SceneObject trigger) => myNamedTriggerMap[name] = trigger;

    /// <summary>An effect that is gone is none.</summary>
    public SceneObject? GetNamedTrigger(string name) => myNamedTriggerMap.GetValueOrDefault(name).OrNull();

    public void PlayKillEffect(MyCharacter character, Dictionary<string, object>? param)
    {
        if (myUseGlobalKillEffect) Play(TriggerManager.Instance?.myKillEffectTrigger, character.Obj, mySource, param);
        Play(myKillEffectPrefab, character.Obj, mySource, param);
    }

    void Play(SceneObject? effect, SceneObject? source, SceneObject? target, Dictionary<string, object>? param = null) =>
        TriggerManager.ExecuteTrigger(effect, source, target, Obj, param);
}
