using Common;
using Engine;

namespace Client;

/// <summary>Base class for displays that show how much of an item the player has.</summary>
public abstract class PlayerItemWidget : PlayerUIBase
{
    protected abstract PlayerItemType ItemType { get; }

    protected abstract void Show(Player player);

    protected override void HandlePlayerUpdate() => Show(MeManager.MainPlayer!);
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnPlayerItemUpdate), HandleOnItemUpdate);

    void HandleOnItemUpdate(Player player, PlayerItemType type)
    {
        if (type == ItemType) Show(player);
    }
}
