using Engine;

namespace Client;

/// <summary>Starts another effect in its own place: for somebody else, or only for some.</summary>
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

/// <summary>Aims the effect at another one.</summary>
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

/// <summary>Takes the one at whom the effect is aimed for the one whom it is for, and the other way round.</summary>
public sealed class WrapSourceTargetTrigger : WrapperTrigger
{
    public SceneObject? myTrigger;

    protected override void WhenStarted() => Start(myTrigger, myTarget, mySource);
}

/// <summary>Whose side counts.</summary>
public enum FactionSourceType { SourceCharacter, ParentSkill }

/// <summary>Shows one effect for the player's own side and another for all others.</summary>
public sealed class WrapFactionTrigger : WrapperTrigger
{
    public SceneObject? myMeTrigger, myEnemyTrigger;
    public FactionSourceType myFactionSource;

    protected override void WhenStarted()
    {
        // What somebody holds is on his side.
        var holder = mySourceCharacter ?? mySource.Get<Weapon>()?.myOwner;
        var faction = myFactionSource == FactionSourceType.SourceCharacter
            ? holder?.GetFaction()
            : myParentSkill?.mySourceBattleObject?.GetFaction();
        if (faction != null) Start(faction == MeManager.Faction ? myMeTrigger : myEnemyTrigger, mySource, myTarget);
        EndAndDestroy();
    }
}

/// <summary>
/// Starts an effect that flashes. On one object that happens three times a second at most, since more make some people ill.
/// </summary>
public sealed class WrapFlashTrigger : WrapperTrigger
{
    public SceneObject? myTrigger;

    protected override void WhenStarted()
    {
        if (!mySource.IsAlive()) return;
        var times = mySource.Get<FlashLimiter>() ?? mySource.Add<FlashLimiter>();
        if (times.TryFlash()) Start(myTrigger, mySource, myTarget);
    }
}

/// <summary>Knows when its object flashed last.</summary>
public sealed class FlashLimiter : Component
{
    readonly double[] last = [double.MinValue, double.MinValue, double.MinValue];
    int next;

    /// <returns>Whether another flash is allowed; it then counts.</returns>
    public bool TryFlash()
    {
        if (Time.Seconds - last[next] < 1) return false;
        last[next] = Time.Seconds;
        next = (next + 1) % last.Length;
        return true;
    }
}
