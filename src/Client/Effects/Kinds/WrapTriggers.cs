using Engine;

namespace Client;

/// <summary>Base class for triggers that start another effect: with another source or target, or only under a condition.</summary>
public abstract class WrapperTrigger : BaseTrigger
{
    protected void Start(SceneObject? effect, SceneObject? source, SceneObject? target) =>
        TriggerManager.ExecuteTrigger(effect, source, target, myParentObject, myParam, myParentTrigger);
}

public enum TriggerActor
{
    TriggerSource, TriggerTarget, SkillSource, SkillTarget,
    MeTarget, TeamMinHp, TeamTarget, TeamDie, EnemyNear, EnemyFar, EnemyMinHp, EnemyMinHpValue
}

/// <summary>Starts an effect with another target.</summary>
public sealed class WrapTrigger : WrapperTrigger
{
    public SceneObject? myTriggerPrefab;
    public TriggerActor myTriggerActor = TriggerActor.TriggerTarget;

    protected override void WhenStarted() => Start(myTriggerPrefab, mySource, myTriggerActor switch
    {
        TriggerActor.TriggerSource => mySource,
        TriggerActor.TriggerTarget => myTarget,
        TriggerActor.SkillSource => myParentAttacker,
        TriggerActor.SkillTarget => myParentSkill?.mySkillTarget,
        _ => null,
    });
}

/// <summary>Starts an effect with source and target swapped.</summary>
public sealed class WrapSourceTargetTrigger : WrapperTrigger
{
    public SceneObject? myTrigger;

    protected override void WhenStarted() => Start(myTrigger, myTarget, mySource);
}

/// <summary>The object whose faction decides which effect starts.</summary>
public enum FactionSourceType { SourceCharacter, ParentSkill }

/// <summary>
/// Starts an effect that flashes. Each object flashes at most three times per second, because faster flashing makes some people ill.
/// </summary>
public sealed class WrapFlashTrigger : WrapperTrigger
{
    public SceneObject? myTrigger;

    protected override void WhenStarted()
    {
        if (!mySource.IsAlive()) return;
        var limiter = mySource.Get<FlashLimiter>() ?? mySource.Add<FlashLimiter>();
        if (limiter.TryFlash()) Start(myTrigger, mySource, myTarget);
    }
}

/// <summary>Remembers when its object last flashed.</summary>
public sealed class FlashLimiter : Component
{
    readonly double[] lastFlashTimes = [double.MinValue, double.MinValue, double.MinValue];
    int nextIndex;

    /// <returns>Whether another flash is allowed. If so, it is counted.</returns>
    public bool TryFlash()
    {
        if (Time.Seconds - lastFlashTimes[nextIndex] < 1) return false;
        lastFlashTimes[nextIndex] = Time.Seconds;
        nextIndex = (nextIndex + 1) % lastFlashTimes.Length;
        return true;
    }
}
