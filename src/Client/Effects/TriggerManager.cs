using Common;
using Engine;

namespace Client;

/// <summary>
/// Starts effects from their templates, holds the templates that are used in many places, and tracks running effects by kind.
/// </summary>
public sealed partial class TriggerManager : Component
{
    const string Path = "Bundles/Prefabs/Trigger/";

    /// <summary>Effects that start late by no more than this still play from their beginning.</summary>
    const float MinFastForwardSeconds = 0.2f;

    readonly Dictionary<int, SceneObject?> myPrefabDict = [];

    public static TriggerManager? Instance { get; private set; }

    public SceneObject? myDieTrigger, myFallenTrigger, myKillEffectTrigger, myGlobalCureTrigger, myKnockbackTrigger;
    public SceneObject? myGlobalDamageTrigger, myGlobalDamageSoundTrigger;
    public SceneObject? myGlobalDamageCharacterSoundTrigger, myGlobalSkillCharacterSoundTrigger;
    public SceneObject? myWeaponDestroyTrigger, myCharacterDestroyTrigger, myFixtureDestroyTrigger;
    public SceneObject? myEatBuffTrigger, myPlayerUpgradeTrigger;
    public SceneObject? myDefCharacterAppearTrigger, myDefWeaponAppearTrigger;
    public SceneObject? myWeaponSpawnTrigger, myWeaponArmedTrigger, myWeaponIdleTrigger, myWeaponGrassIdleTrigger, myWeaponFlyTrigger;
    public SceneObject? myAccessoryGrassIdleTrigger, myItemGrassIdleTrigger, myAccessoryDropTrigger, myItemHopTrigger;
    public SceneObject? myHideEffectTrigger, myThrowWeaponTrigger, myThrowCharacterTrigger;
    public SceneObject? myMeRushTrigger, myRushTrigger, myGlobalGridGrassEffectTrigger, myTransferTrigger;

    /// <summary>Types whose statuses share an effect.</summary>
    public List<MyActionType> myStatusList = [];

    /// <summary>IDs of these effects, in the order of their types in <see cref="myStatusList"/>.</summary>
    public List<int> myStatusTriggerList = [];

    /// <summary>Whether the effects that the match needs are loaded.</summary>
    public bool myPreloadEnd { get; set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Starts an effect. Does nothing without a template or a source.</summary>
    /// <param name="source">The object that the effect is for.</param>
    /// <param name="target">The object that it is aimed at or shown on.</param>
    /// <param name="parentObj">The skill that it belongs to.</param>
    /// <param name="parentTrigger">The effect that started it and sets its speed.</param>
    /// <param name="fastForwardTime">Seconds since the effect should have started.</param>
    public static SceneObject? ExecuteTrigger(
        SceneObject? template, SceneObject? source, SceneObject? target, SceneObject? parentObj = null,
        Dictionary<string, object>? param = null, BaseTrigger? parentTrigger = null, float fastForwardTime = 0)
    {
        if (template == null || !source.IsAlive()) return null;
        TriggerInfo? info = null;
        var effect = template.Copy(prepare: copy =>
        {
            info = copy.Get<TriggerInfo>();
            if (info == null) return;
            info.mySource = source;
            info.myTarget = target;
            info.ParentObject = parentObj;
            info.myParam = param;
            info.ParentTrigger = parentTrigger;
            info.SpeedScale = parentTrigger?.SpeedScale ?? info.ParentSkill?.mySkillEntity?.Speed ?? 1;
        });
        if (info == null)
        {
            LogUtils.Error("Trigger Component not exists, name = " + effect.Name);
            effect.Destroy();
            return null;
        }
        effect.Active = true;
        if (fastForwardTime > MinFastForwardSeconds) effect.Send("OnTriggerFastForward", fastForwardTime);
        effect.Send("OnTriggerStart");
        return effect;
    }

    public SceneObject? ExecuteTrigger(
        int triggerId, SceneObject? source, SceneObject? target, SceneObject? parentObj = null,
        Dictionary<string, object>? param = null, BaseTrigger? parentTrigger = null, float fastForwardTime = 0)
    {
        var template = triggerId > 0 ? GetPrefabByTriggerID(triggerId) : null;
        return ExecuteTrigger(template, source, target, parentObj, param, parentTrigger, fastForwardTime);
    }

    /// <summary>Starts an effect with the same object as source and target.</summary>
    public static SceneObject? Play(SceneObject? template, SceneObject? on, float fastForwardTime = 0) =>
        ExecuteTrigger(template, on, on, fastForwardTime: fastForwardTime);

    public static SceneObject? Play(int triggerId, SceneObject? on, float fastForwardTime = 0) =>
        Instance?.ExecuteTrigger(triggerId, on, on, fastForwardTime: fastForwardTime);

    /// <summary>Ends an effect. Null and effects that are already gone are ignored.</summary>
    public static void EndTrigger(SceneObject? effect)
    {
        if (effect.IsAlive()) effect.Get<TriggerInfo>()?.EndAndDestroy();
    }

    public SceneObject? GetPrefabByTriggerID(int triggerId)
    {
        if (myPrefabDict.TryGetValue(triggerId, out var known)) return known;
        var template = Templates.Find(Path + triggerId);
        if (template == null) LogUtils.Error($"load trigger failed!!!{triggerId}");
        return myPrefabDict[triggerId] = template;
    }

    public void RemovePrefab(int triggerId) => myPrefabDict.Remove(triggerId);

    /// <summary>Returns the ID of the effect that all statuses of a type share, or 0 if there is none.</summary>
    public int GetStatusTrigger(MyActionType actionType)
    {
        var i = myStatusList.IndexOf(actionType);
        return i < 0 ? 0 : myStatusTriggerList[i];
    }
}
