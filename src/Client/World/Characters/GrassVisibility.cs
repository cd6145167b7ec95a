using Common;
using Engine;

namespace Client;

/// <summary>
/// Makes a character in the grass, and the weapon in its hand, translucent or invisible. While the character attacks with the weapon, the
/// weapon is visible.
/// </summary>
/// <remarks>
/// The state changes twice when a character crosses from one grass cell to the next, so only the state at the end of the frame is applied.
/// </remarks>
public sealed class GrassVisibility
{
    readonly MyCharacter character;
    (GrassState State, SceneObject? Effect) currentVisibility = (GrassState.Show, null), nextVisibility = (GrassState.Show, null);
    SceneObject? ownEffect, weaponEffect;

    /// <summary>The number of running skills that show their weapon.</summary>
    int weaponSkillCount;

    public GrassVisibility(MyCharacter character)
    {
        this.character = character;
        character.myEquipAgent.OnWeaponUpdated += (_, old, _) =>
        {
            old?.SetVisible(true, VisibleFlag.FADE);
            ShowWeapon();
        };
        character.myActionAgent.OnActionStart += (_, action) => CountWeaponSkill(action, 1);
        character.myActionAgent.OnActionEnd += (_, action, _) => CountWeaponSkill(action, -1);
    }

    /// <param name="effect">The effect that makes the character translucent.</param>
    public void Set(GrassState state, SceneObject? effect) => nextVisibility = (state, state == GrassState.Fade ? effect : null);

    /// <summary>Applies the state. Called at the end of each frame.</summary>
    public void Apply()
    {
        if (nextVisibility == currentVisibility) return;
        currentVisibility = nextVisibility;
        character.SetVisible(currentVisibility.State != GrassState.Hide, VisibleFlag.FADE);
        Play(ref ownEffect, character);
        ShowWeapon();
    }

    void CountWeaponSkill(BaseAction? action, int change)
    {
        if (action is not SkillAction { myEntity: SkillActionEntity { WeaponId: > 0 }, mySkillScenario.myShowWeaponInGrass: true }) return;
        weaponSkillCount = Math.Max(0, weaponSkillCount + change);
        if (currentVisibility.State == GrassState.Hide) ShowWeapon();
    }

    void ShowWeapon()
    {
        var weapon = character.myEquipAgent.myWeapon;
        var isSeen = currentVisibility.State != GrassState.Hide || weaponSkillCount > 0;
        weapon?.SetVisible(isSeen, VisibleFlag.FADE);
        // Grass doesn't hide a weapon that attacks, but anything else that hides the character also hides its weapon.
        weapon?.SetVisible(isSeen && character.GetVisibleFlag(~VisibleFlag.FADE), VisibleFlag.ARM);
        Play(ref weaponEffect, weapon);
    }

    void Play(ref SceneObject? effect, MyGameObject? target)
    {
        TriggerManager.EndTrigger(effect);
        effect = target == null ? null : TriggerManager.Play(currentVisibility.Effect, target.Obj);
    }
}
