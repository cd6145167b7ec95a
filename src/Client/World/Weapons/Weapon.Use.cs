using Common;
using Engine;

namespace Client;

/// <summary>Attacks with the weapon, and the effects that show that it can be picked up.</summary>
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

    /// <summary>Called when the holder has put the weapon away.</summary>
    public virtual void OnSpared() => EndPickEffect();

    public virtual void OnSpareEnd() { }

    /// <summary>Ends the effects of holding the weapon, whatever happens to it next.</summary>
    void EndPickEffect()
    {
        TriggerManager.EndTrigger(myPickTrigger);
        myPickTrigger = null;
    }

    // ---- attacks

    /// <summary>Returns whether the weapon is used when its button is pressed.</summary>
    public virtual bool HasSkillDown() => false;

    /// <summary>Returns whether the weapon is used when its button is released.</summary>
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

    /// <summary>
    /// Returns the skill for the attack button: the weapon's own skill or, if that can't be used, the skill that throws the weapon.
    /// </summary>
    public virtual int GetAttackSkill()
    {
        var skill = myWeaponEntity!.GetSkillId();
        if (skill > 0 && CanDoSkill()) return skill;
        return myWeaponEntity.WeaponInfo.ThrowInfo?.SkillId ?? 0;
    }

    public virtual bool CanDoThrow() =>
        myOwner is { } owner && owner.myActionAgent.CanDoAction(MyActionType.Throw) && myActionAgent.CanDoAction(MyActionType.WeaponFly);

    // ---- cooldown

    /// <param name="cd">In seconds; a negative value selects the cooldown of the weapon's skill.</param>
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

    /// <summary>Returns the total length of the cooldown while it is running, otherwise 0.</summary>
    public virtual float GetCDRemain() => myWeaponEntity is { IsInCd: true } entity ? entity.Cd : 0;

    public virtual bool IsInCd() => GetCDRemain() > 0;

    // ---- idle effects

    protected virtual void MyActionAgent_OnActionStart(SceneObject obj, BaseAction action)
    {
        RemoveIdleEffect();
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(this);
    }

    protected virtual void MyActionAgent_OnActionEnd(SceneObject obj, BaseAction? action, bool isBreak)
    {
        GridTerrainGrassManager.Instance?.RegisterGrassIdle(this, action);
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

    /// <summary>Replaces the idle effect with one that shows where the weapon lies in the grass.</summary>
    public void DoGrassIdleEffect()
    {
        if (myGrassIdleEffectIns.IsAlive() || !myActionAgent.IsCurrentIdle) return;
        // The common effect is only for weapons without their own.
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
