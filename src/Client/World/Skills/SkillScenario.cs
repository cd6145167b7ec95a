using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Runs one use of a skill: its effects, its timing and its end. Each use is an entity of the match. All effects of the skill belong to
/// this object, run at its speed and can find each other here by name.
/// </summary>
public sealed class SkillScenario : MyGameObject
{
    public delegate void SkillEvent(SkillScenario skill);

    readonly Dictionary<string, SceneObject> myNamedTriggerMap = [];
    IBattleObject? mySourceObject;
    bool mySourceObjectInited, isActionEnded;

    /// <summary>Null on the common template for skills that have none of their own.</summary>
    public MySkillInfo? mySkillInfo;

    public SPAssistant? myAssistant;

    /// <summary>The effect of the skill. If null, the effect whose id corresponds to the skill is played.</summary>
    public SceneObject? myTriggerPrefab;

    /// <summary>Played when the skill is ended early.</summary>
    public SceneObject? myBreakTriggerPrefab;

    public bool myUseGlobalKillEffect = true;
    public SceneObject? myKillEffectPrefab;

    /// <summary>The names of the effects that move along when the skill jumps to another position.</summary>
    public List<string> myMoveTrigger = [];

    /// <summary>Whether the user's weapon becomes visible during the skill if the user hides in grass.</summary>
    public bool myShowWeaponInGrass = true;

    public event SkillEvent? OnIntonateEnd, OnActionEnd;

    /// <summary>The object that uses the skill.</summary>
    public SceneObject? mySource { get; private set; }

    public SceneObject? mySkillTarget { get; private set; }

    /// <summary>Seconds since the start, multiplied by the speed of the skill.</summary>
    public float myTimeElapsed { get; set; }

    public bool myIntonateEnd { get; set; }

    /// <summary>Whether the skill was interrupted.</summary>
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

    /// <summary>Whether the user's action has ended. Effects may continue.</summary>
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
        else TriggerManager.Instance?.ExecuteTrigger(EffectIds.Of(GetSkillID()), mySource, mySkillTarget, Obj);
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

    /// <summary>Ends the user's action, immediately or after a delay. The effect for an early end is played immediately.</summary>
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

    /// <summary>Registers an effect, so that other effects of the skill can find it. Replaces an earlier one with the same name.</summary>
    public void RegistNamedTrigger(string name, SceneObject trigger) => myNamedTriggerMap[name] = trigger;

    /// <summary>Returns an effect by name, or null if there is none or it is over.</summary>
    public SceneObject? GetNamedTrigger(string name) => myNamedTriggerMap.GetValueOrDefault(name).OrNull();

    public void PlayKillEffect(MyCharacter character, Dictionary<string, object>? param)
    {
        if (myUseGlobalKillEffect) Play(TriggerManager.Instance?.myKillEffectTrigger, character.Obj, mySource, param);
        Play(myKillEffectPrefab, character.Obj, mySource, param);
    }

    void Play(SceneObject? effect, SceneObject? source, SceneObject? target, Dictionary<string, object>? param = null) =>
        TriggerManager.ExecuteTrigger(effect, source, target, Obj, param);
}
