using Common;
using Engine;

namespace Client;

/// <summary>What the weapon does in a hand, and how it shows that nobody has it.</summary>
partial class Weapon
{
    SceneObject? myGlobalIdleEffectIns, myIdleEffectIns, myGrassIdleEffectIns;

    // ---- in the hand

    public virtual void OnArmed()
    {
        SetGroundBlocked(false);
        IsArmed = true;
        myPickTrigger ??= TriggerManager.ExecuteTrigger(myPickTriggerPrefab, Obj, Obj, Obj);
        WeaponArmedEvent?.Invoke();
    }

    public virtual void OnArmEnd()
    {
        IsArmed = false;
        EndPickEffect();
    }

    /// <summary>What it sounds and looks like in a hand ends with the holding, wherever it goes from there.</summary>
    void EndPickEffect()
    {
        TriggerManager.EndTrigger(myPickTrigger);
        myPickTrigger = null;
    }

    // ---- attacks

    /// <summary>Whether it acts when its button is pressed, and when it is released.</summary>
    public virtual bool HasSkillDown() => false;
    public virtual bool HasSkillUp() => true;

    public virtual bool ContinueAfterBreak() => false;
    public virtual bool CanDoSkill() => true;

    public bool IsInSkill { get; protected set; }
    public SkillScenario? CurrentSkill { get; private set; }

    public virtual void OnSkillStart(SkillAction action)
    {
        (IsInSkill, CurrentSkill) = (true, action.mySkillScenario);
        SkillStartEvent?.Invoke();
    }

    public virtual void OnSkillEnd(SkillAction action)
    {
        (IsInSkill, CurrentSkill) = (false, null);
        SkillEndEvent?.Invoke();
    }

    /// <summary>What the attack does now: it throws the weapon when it can't do anything else.</summary>
    public virtual int GetAttackSkill()
    {
        var skill = myWeaponEntity!.GetSkillId();
        if (skill > 0 && CanDoSkill()) return skill;
        return myWeaponEntity.WeaponInfo.ThrowInfo?.SkillId ?? 0;
    }

    public virtual bool CanDoThrow() =>
        myOwner is { } owner && owner.myActionAgent.CanDoAction(MyActionType.Throw) && myActionAgent.CanDoAction(MyActionType.WeaponFly);

    // ---- cool-down

    /// <param name="cd">Seconds; below 0 those of the weapon's skill.</param>
    public virtual void DoCd(float cd)
    {
        if (cd < 0) cd = GetCD();
        if (cd == 0) return;
        var entity = myWeaponEntity!;
        entity.StartCooldown(cd, myOwner?.myCharacterEntity);
        if (entity.Cd > 0) FireCd(entity.Cd);
    }

    public void FireCd(float cd) => OnCd?.Invoke(this, cd);

    public virtual float GetCD() => SkillInfo.Find(myWeaponEntity!.GetSkillId())?.Cd ?? 0;

    /// <summary>The whole length of the cool-down as long as it lasts, else 0.</summary>
    public virtual float GetCDRemain() => myWeaponEntity is { IsInCd: true } entity ? entity.Cd : 0;

    public virtual bool IsInCd() => GetCDRemain() > 0;

    // ---- at rest

    protected virtual void MyActionAgent_OnActionStart(SceneObject obj, BaseAction action)
    {
        RemoveIdleEffect();
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(this);
    }

    protected virtual void MyActionAgent_OnActionEnd(SceneObject obj, BaseAction? action, bool isBreak)
    {
        GridTerrainGrassManager.Instance?.RegisterGrassIdle(this);
        DoIdleEffect();
    }

    void DoIdleEffect()
    {
        if (!myActionAgent.IsCurrentIdle || myGrassIdleEffectIns.IsAlive()) return;
        if (myUseGlobalIdleEffect && !myGlobalIdleEffectIns.IsAlive())
            myGlobalIdleEffectIns = TriggerManager.Play(TriggerManager.Instance?.myWeaponIdleTrigger, Obj);
        if (!myIdleEffectIns.IsAlive()) myIdleEffectIns = TriggerManager.Play(myIdleEffect, Obj);
    }

    void RemoveIdleEffect()
    {
        TriggerManager.EndTrigger(myGlobalIdleEffectIns);
        TriggerManager.EndTrigger(myIdleEffectIns);
        myGlobalIdleEffectIns = myIdleEffectIns = null;
    }

    /// <summary>In grass it shows another effect, which tells where it lies.</summary>
    public void DoGrassIdleEffect()
    {
        if (myGrassIdleEffectIns.IsAlive() || !myActionAgent.IsCurrentIdle) return;
        // A weapon with an effect of its own doesn't need the common one.
        var effect = myGrassIdleEffect ?? (myUseGlobalGrassEffect ? TriggerManager.Instance?.myWeaponGrassIdleTrigger : null);
        myGrassIdleEffectIns = TriggerManager.Play(effect, Obj);
        if (myGrassIdleEffectIns != null) RemoveIdleEffect();
    }

    public void RemoveGrassIdleEffect()
    {
        TriggerManager.EndTrigger(myGrassIdleEffectIns);
        myGrassIdleEffectIns = null;
        DoIdleEffect();
    }
}
