using Common;
using Engine;

namespace Client;

/// <summary>A red point that is shown while a weapon has room for a kit that the player owns.</summary>
public sealed class WeaponKitRedPoint : PlayerUIBase
{
    public SceneObject myRedPoint;

    int myWeaponId;

    public void Init(int weaponId)
    {
        myWeaponId = weaponId;
        Check();
    }

    public void Active() => myRedPoint.Active = true;
    public void Deactive() => myRedPoint.Active = false;

    protected override void HandlePlayerUpdate() => Check();

    protected override void SubscribeTo(Player player)
    {
        this.Listen(player, nameof(player.OnWeaponKitWearChanged), Check);
        this.Listen(player, nameof(player.OnCollectionActive), Check);
    }

    void Check()
    {
        if (myWeaponId > 0 && MeManager.MainPlayer!.CanAddKit(myWeaponId)) Active();
        else Deactive();
    }
}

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
