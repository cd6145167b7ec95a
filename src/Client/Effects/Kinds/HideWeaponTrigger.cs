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
