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
