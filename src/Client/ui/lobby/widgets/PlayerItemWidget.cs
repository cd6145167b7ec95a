using Common;

namespace Client;

/// <summary>Shows how much the player has of something.</summary>
public abstract class PlayerItemWidget : PlayerUIBase
{
    protected abstract PlayerItemType ItemType { get; }

    protected abstract void Show(Player player);

    protected override void HandlePlayerUpdate()
    {
        var player = MeManager.MainPlayer!;
        Show(player);
        player.OnPlayerItemUpdate += HandleOnItemUpdate;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (MeManager.MainPlayer is { } player) player.OnPlayerItemUpdate -= HandleOnItemUpdate;
    }

    void HandleOnItemUpdate(Player player, PlayerItemType type)
    {
        if (type == ItemType) Show(player);
    }
}
