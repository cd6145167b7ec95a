using Common;
using Engine;

namespace Client;

/// <summary>
/// A component of an effect. Each effect is a separate object with a <see cref="TriggerInfo"/> on its root. Its components receive the
/// messages "OnTriggerFastForward", "OnTriggerStart", "OnTriggerFadeout" and "OnTriggerEnd".
/// </summary>
public abstract class BaseTrigger : Component
{
    TriggerInfo? info;

    /// <summary>Uses real time, so that the effect also runs while the game is paused.</summary>
    public bool myUseRealTime;

    /// <summary>Ignores the speed of the skill that started the effect.</summary>
    public bool myUseUnScaledTime;

    public TriggerInfo TriggerInfo => info ??= Obj.Get<TriggerInfo>()!;
    public SceneObject mySource => TriggerInfo.mySource;
    public SceneObject? myTarget => TriggerInfo.myTarget;
    public MyCharacter? mySourceCharacter => TriggerInfo.SourceCharacter;
    public MyCharacter? myTargetCharacter => TriggerInfo.TargetCharacter;
    public SceneObject? myParentObject => TriggerInfo.ParentObject;
    public BaseTrigger? myParentTrigger => TriggerInfo.ParentTrigger;
    public Dictionary<string, object>? myParam => TriggerInfo.myParam;

    public SkillScenario? myParentSkill => TriggerInfo.ParentSkill;

    /// <summary>The user of the skill that the effect belongs to.</summary>
    public SceneObject? myParentAttacker => myParentSkill?.mySource;

    // -1 for an effect that doesn't belong to a skill.
    public int myParentId => myParentSkill?.mySkillEntity?.Id ?? -1;
    public int myParentClassID => myParentSkill?.mySkillEntity?.Info.ClassId ?? -1;

    protected SkillEntity? Skill => myParentSkill?.mySkillEntity;

    /// <summary>The skill if it is the shot of a gun, whose range, speed and size depend on the weapon; otherwise null.</summary>
    protected SkillEntity? Shot => Skill is { SkillInfo.SkillType: SkillType.Gun } shot ? shot : null;

    public float SpeedScale => myUseRealTime || myUseUnScaledTime ? 1 : TriggerInfo.SpeedScale;
    public float DeltaTime => (myUseRealTime ? Time.UnscaledDelta : Time.Delta) * SpeedScale;
    public float CurTime => (float)(myUseRealTime ? Time.RealSeconds : Time.Seconds);

    public void EndAndDestroy() => TriggerInfo.EndAndDestroy();

    /// <summary>Starts another effect with the same source and target.</summary>
    protected SceneObject? StartChildEffect(SceneObject? effect, float fastForwardTime = 0) =>
        TriggerManager.ExecuteTrigger(effect, mySource, myTarget, myParentObject, myParam, this, fastForwardTime);

    /// <summary>Called when another effect that hid this one has ended.</summary>
    internal void Restart() => WhenStarted();
}
