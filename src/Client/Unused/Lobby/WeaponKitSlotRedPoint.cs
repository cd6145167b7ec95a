using Common;
using Engine;

namespace Client;

/// <summary>A red point that is shown while a slot is empty and the player owns a kit for it.</summary>
public sealed class WeaponKitSlotRedPoint : PlayerUIBase
{
    public SceneObject myRedpoint;

    int mySlot, myWeaponId;

    public void Init(int slot, int weaponClassId)
    {
        (mySlot, myWeaponId) = (slot, weaponClassId);
        Check();
    }

    protected override void HandlePlayerUpdate() => Check();
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnWeaponKitWearChanged), Check);

    void Check()
    {
        var player = MeManager.MainPlayer!;
        myRedpoint.Active = myWeaponId > 0 && player.HasKitFor(myWeaponId) && player.GetEmptyKitSlots(myWeaponId).Contains(mySlot);
    }
}
