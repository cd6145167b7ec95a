using Common;
using Engine;

namespace Client;

/// <summary>
/// What the grass makes of a character who hides in it, and of the weapon in his hand: both are half seen or not at all. But who strikes
/// out of the grass shows his weapon.
/// </summary>
/// <remarks>At each border between two cells of grass it changes twice. Only what is left of it at the end of the frame is drawn.</remarks>
public sealed class GrassVisibility
{
    readonly MyCharacter character;
    (GrassState State, SceneObject? Effect) now = (GrassState.Show, null), next = (GrassState.Show, null);
    SceneObject? ownEffect, weaponEffect;

    /// <summary>The running skills that show their weapon.</summary>
    int strikes;

    public GrassVisibility(MyCharacter character)
    {
        this.character = character;
        character.myEquipAgent.OnWeaponUpdated += (_, old, _) =>
        {
            old?.SetVisible(true, VisibleFlag.FADE);
            ShowWeapon();
        };
        character.myActionAgent.OnActionStart += (_, action) => CountStrike(action, 1);
        character.myActionAgent.OnActionEnd += (_, action, _) => CountStrike(action, -1);
    }

    /// <param name="effect">What whoever is half seen looks like.</param>
    public void Set(GrassState state, SceneObject? effect) => next = (state, state == GrassState.Fade ? effect : null);

    /// <summary>Is called at the end of each frame.</summary>
    public void Show()
    {
        if (next == now) return;
        now = next;
        character.SetVisible(now.State != GrassState.Hide, VisibleFlag.FADE);
        Play(ref ownEffect, character);
        ShowWeapon();
    }

    void CountStrike(BaseAction? action, int change)
    {
        if (action is not SkillAction { myEntity: SkillActionEntity { WeaponId: > 0 }, mySkillScenario.myShowWeaponInGrass: true }) return;
        strikes = Math.Max(0, strikes + change);
        if (now.State == GrassState.Hide) ShowWeapon();
    }

    void ShowWeapon()
    {
        var weapon = character.myEquipAgent.myWeapon;
        var isSeen = now.State != GrassState.Hide || strikes > 0;
        weapon?.SetVisible(isSeen, VisibleFlag.FADE);
        // It also hides with its holder, but not if only the grass hides him.
        weapon?.SetVisible(isSeen && character.GetVisibleFlag(~VisibleFlag.FADE), VisibleFlag.ARM);
        Play(ref weaponEffect, weapon);
    }

    void Play(ref SceneObject? effect, MyGameObject? who)
    {
        TriggerManager.EndTrigger(effect);
        effect = who == null ? null : TriggerManager.Play(now.Effect, who.Obj);
    }
}
