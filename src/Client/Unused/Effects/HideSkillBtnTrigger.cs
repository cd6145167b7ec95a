using Engine;

namespace Client;

/// <summary>Hides some of the player's buttons while the effect lasts on the player's own character.</summary>
public sealed class HideSkillBtnTrigger : BaseTrigger
{
    bool hasHiddenButtons;

    public bool myHideSwitchBtn, myHideThrowBtn, myHideWeaponBtn, myHideUniqueSkillBtn, myHideRollBtn;

    public void OnTriggerStart()
    {
        if (!mySourceCharacter.IsAlive() || mySourceCharacter != MeManager.MainCharacter || SkillPanel.Instance is not { } panel) return;
        hasHiddenButtons = true;
        if (myHideSwitchBtn) panel.IncreaseHideCCount();
        if (myHideThrowBtn) panel.IncreaseHideACount();
        if (myHideWeaponBtn) panel.IncreaseHideBCount();
        if (myHideUniqueSkillBtn) panel.IncreaseHideCharacterSkillButton();
        if (myHideRollBtn) panel.IncreaseHideNormalSkillButton();
    }

    /// <summary>Restores exactly the buttons that were hidden, even if the player has another character by now.</summary>
    public void OnTriggerEnd()
    {
        if (!hasHiddenButtons || SkillPanel.Instance is not { } panel) return;
        hasHiddenButtons = false;
        if (myHideSwitchBtn) panel.DecreaseHideCCount();
        if (myHideThrowBtn) panel.DecreaseHideACount();
        if (myHideWeaponBtn) panel.DecreaseHideBCount();
        if (myHideUniqueSkillBtn) panel.DecreaseHideCharacterSkillButton();
        if (myHideRollBtn) panel.DecreaseHideNormalSkillButton();
    }
}
