using Engine;

namespace Client;

/// <summary>Hides what a character holds, or shows it.</summary>
public sealed class HideWeaponTrigger : BaseTrigger
{
    Weapon? myWeapon;

    /// <summary>Weapons that are never hidden.</summary>
    public List<int> KeepVisibleWeapon = [];

    /// <summary>Shows the weapon, for good.</summary>
    public bool myShow;

    /// <summary>Whether it ends another one on the same character.</summary>
    public bool myMutex = true;

    bool Hides => !myShow && myWeapon != null && !KeepVisibleWeapon.Contains(myWeapon.myClassId);

    public void OnTriggerStart()
    {
        if (myMutex) TriggerManager.Instance?.NotifyStartObjectMutexTrigger(this);
        myWeapon = mySourceCharacter?.myEquipAgent.myWeapon;
        if (myShow) myWeapon?.SetVisible(true, VisibleFlag.HIDE_WEAPON);
        else if (Hides) myWeapon!.SetVisible(false, VisibleFlag.HIDE_WEAPON);
    }

    public void OnTriggerEnd()
    {
        var next = TriggerManager.Instance?.GetObjectMutexTrigger(this) as HideWeaponTrigger;
        // One that has faded since another one came leaves it at its work.
        var staysHidden = next is { Hides: true } && next != this && next.myWeapon == myWeapon;
        if (Hides && !staysHidden && myWeapon.IsAlive()) myWeapon.SetVisible(true, VisibleFlag.HIDE_WEAPON);
        if (myMutex) TriggerManager.Instance?.NotifyEndObjectMutexTrigger(this);
    }
}

/// <summary>Hides some buttons of the player while his own character performs something.</summary>
public sealed class HideSkillBtnTrigger : BaseTrigger
{
    bool hides;

    public bool myHideSwitchBtn, myHideThrowBtn, myHideWeaponBtn, myHideUniqueSkillBtn, myHideRollBtn;

    public void OnTriggerStart()
    {
        if (!mySourceCharacter.IsAlive() || mySourceCharacter != MeManager.MainCharacter || SkillPanel.Instance is not { } panel) return;
        hides = true;
        if (myHideSwitchBtn) panel.IncreaseHideCCount();
        if (myHideThrowBtn) panel.IncreaseHideACount();
        if (myHideWeaponBtn) panel.IncreaseHideBCount();
        if (myHideUniqueSkillBtn) panel.IncreaseHideCharacterSkillButton();
        if (myHideRollBtn) panel.IncreaseHideNormalSkillButton();
    }

    /// <summary>Gives back exactly what it took, even if the player has another character by then.</summary>
    public void OnTriggerEnd()
    {
        if (!hides || SkillPanel.Instance is not { } panel) return;
        hides = false;
        if (myHideSwitchBtn) panel.DecreaseHideCCount();
        if (myHideThrowBtn) panel.DecreaseHideACount();
        if (myHideWeaponBtn) panel.DecreaseHideBCount();
        if (myHideUniqueSkillBtn) panel.DecreaseHideCharacterSkillButton();
        if (myHideRollBtn) panel.DecreaseHideNormalSkillButton();
    }
}
