using Engine;

namespace Client;

/// <summary>Hides a character's weapon, or shows it again.</summary>
public sealed class HideWeaponTrigger : BaseTrigger
{
    Weapon? myWeapon;

    /// <summary>The classes of weapons that are never hidden.</summary>
    public List<int> KeepVisibleWeapon = [];

    /// <summary>Whether to show the weapon instead. It then stays visible.</summary>
    public bool myShow;

    /// <summary>Whether to end another effect of this type on the same character.</summary>
    public bool myMutex = true;

    bool HidesWeapon => !myShow && myWeapon != null && !KeepVisibleWeapon.Contains(myWeapon.myClassId);

    public void OnTriggerStart()
    {
        if (myMutex) TriggerManager.Instance?.NotifyStartObjectMutexTrigger(this);
        myWeapon = mySourceCharacter?.myEquipAgent.myWeapon;
        if (myShow) myWeapon?.SetVisible(true, VisibleFlag.HIDE_WEAPON);
        else if (HidesWeapon) myWeapon!.SetVisible(false, VisibleFlag.HIDE_WEAPON);
    }

    public void OnTriggerEnd()
    {
        var otherEffect = TriggerManager.Instance?.GetObjectMutexTrigger(this) as HideWeaponTrigger;
        // While this effect was fading out, another one may have started. The weapon must then stay hidden.
        var staysHidden = otherEffect is { HidesWeapon: true } && otherEffect != this && otherEffect.myWeapon == myWeapon;
        if (HidesWeapon && !staysHidden && myWeapon.IsAlive()) myWeapon.SetVisible(true, VisibleFlag.HIDE_WEAPON);
        if (myMutex) TriggerManager.Instance?.NotifyEndObjectMutexTrigger(this);
    }
}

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
