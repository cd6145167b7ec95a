using Common;
using Engine;

namespace Client;

/// <summary>Red point that is shown while a weapon has room for a kit that the player owns.</summary>
public sealed class AllWeaponKitRedPoint : PlayerUIBase
{
    public SceneObject myRedPoint;

    protected override void HandlePlayerUpdate() => Check(MeManager.MainPlayer!);

    protected override void SubscribeTo(Player player)
    {
        this.Listen(player, nameof(player.OnWeaponKitWearChanged), () => Check(player));
        this.Listen(player, nameof(player.OnCollectionActive), () => Check(player));
        this.Listen(player, nameof(player.OnCollectionRemove), () => Check(player));
    }

    void Check(Player player) => myRedPoint.Active = WeaponManualPanel.Weapons.Any(player.CanAddKit);
}
