using Common;
using Engine;

namespace Client;

/// <summary>Shows how much the player has of something.</summary>
public abstract class PlayerItemWidget : PlayerUIBase
{
    protected abstract PlayerItemType ItemType { get; }

    protected abstract void Show(Player player);

    protected override void HandlePlayerUpdate() => Show(MeManager.MainPlayer!);
    protected override void Follow(Player player) => this.Listen(player, nameof(player.OnPlayerItemUpdate), HandleOnItemUpdate);

    void HandleOnItemUpdate(Player player, PlayerItemType type)
    {
        if (type == ItemType) Show(player);
    }
}
