using Common;
using Engine;

namespace Client;

/// <summary>A kit slot of a weapon, which is unlocked by the weapon's level.</summary>
public sealed class WeaponKitSlot : Component
{
    public WeaponKitIcon myKit;
    public SceneObject myLock;
    public Text myLevel;

    /// <summary>Shown if the slot is empty and the player owns a kit for it.</summary>
    public SceneObject myRedpoint;

    /// <summary>Plays when a kit reaches the slot.</summary>
    public AutoplayAnimation myLanding;
    public UISound myLandingSound;

    public void Init(Player player, int weapon, int slot, bool isChosen, bool isEmpty)
    {
        var isLocked = player.IsSlotLocked(weapon, slot);
        var showsKit = !isLocked && !isEmpty;
        var kit = showsKit ? player.GetWeaponKitBySlot(weapon, slot) : 0;
        myKit.Init(kit);
        myKit.myBtn.SetQuietly(isChosen);
        myLock.Active = isLocked;
        myLevel.Content = LanguageManager.Instance.FormatText("kit_slot_level", Formula.GET_KIT_WEAPON_LEVEL_LIMIT(slot));
        myRedpoint.Active = showsKit && kit == 0 && player.HasKitFor(weapon);
    }

    public void PlayLanding()
    {
        myLanding.Enabled = false;
        myLanding.Enabled = true;
        myLandingSound.Play();
    }
}
