using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A shield that takes damage in place of its holder while it is raised.</summary>
public sealed class WeaponShield : Weapon
{
    const string Tint = "_TintColor";

    int myPreQuality = -1;

    /// <summary>The material that shows this quality. When an effect on the shield begins or ends, the renderer gets another one.</summary>
    Material? myPreMaterial;

    public MyWeaponShieldInfo myShieldInfo;
    public SceneObject? DamageEffect;

    /// <summary>The effect of a shield that breaks and is restored immediately. Without it, a broken shield has to repair itself.</summary>
    public SceneObject? BrokenEffect;

    /// <summary>Only visible while the shield is raised.</summary>
    public List<Renderer> ShieldRenderers = [];

    /// <summary>Its colour shows how much damage the shield can still take.</summary>
    public Renderer? ShieldQualityStateRenderer;
    public Colour ShieldBrokenColor = Colour.Parse("#FF8A70");

    public override int myClassId => myShieldInfo.ClassId;
    public WeaponShieldEntity? myShieldEntity => myEntity as WeaponShieldEntity;

    public override void DoStart()
    {
        base.DoStart();
        SwitchShield();
        UpdateShieldState();
    }

    protected override void EachFrame() => UpdateShieldState();

    public int GetShieldQuality() => myShieldEntity!.CalcShieldQuality(myOwner?.GetBattlePropDict());
    public int GetMaxShieldQuality() => myShieldEntity!.GetMaxShieldQuality(myOwner?.GetBattlePropDict());

    public void SetShieldQuality(int quality)
    {
        myShieldEntity!.SetShieldQuality(quality);
        UpdateShieldState();
    }

    /// <param name="cd">How long the shield can't be raised, in seconds.</param>
    public void OnBreakShield(int quality, float cd)
    {
        SetShieldQuality(quality);
        DoCd(cd);
        if (quality != 0 || BrokenEffect == null) return;
        SetShieldQuality(GetMaxShieldQuality());
        TriggerManager.ExecuteTrigger(BrokenEffect, myOwner?.Obj, Obj);
    }

    public override void HandleOnDamage(IBattleObject? source, int damageValue, bool playDamageAnimation)
    {
        if (IsInSkill) TriggerManager.ExecuteTrigger(DamageEffect, myOwner?.Obj, Obj);
    }

    public override void OnSkillStart(SkillAction action)
    {
        base.OnSkillStart(action);
        SwitchShield();
    }

    public override void OnSkillEnd(SkillAction action)
    {
        base.OnSkillEnd(action);
        SwitchShield();
    }

    public override void OnArmEnd()
    {
        base.OnArmEnd();
        IsInSkill = false;
        SwitchShield();
    }

    public override bool HasSkillDown() => true;
    public override bool ContinueAfterBreak() => true;

    void SwitchShield()
    {
        foreach (var renderer in ShieldRenderers) renderer.Enabled = IsInSkill;
    }

    void UpdateShieldState()
    {
        if (ShieldQualityStateRenderer?.Material is not { } material || myShieldEntity is not { ShieldInfo.ShieldQuality: > 0 }) return;
        var quality = GetShieldQuality();
        if (quality == myPreQuality && material == myPreMaterial) return;
        (myPreQuality, myPreMaterial) = (quality, material);
        material.SetColour(Tint, Colour.Lerp(ShieldBrokenColor, Colour.White, (float)quality / GetMaxShieldQuality()));
    }
}
