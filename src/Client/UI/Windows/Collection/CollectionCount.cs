using Common;
using Engine;

namespace Client;

/// <summary>A label with the number of items that the player owns and the number of all items.</summary>
public abstract class CollectionCount : PlayerUIBase
{
    public Text myText;

    protected abstract (int Own, int All) Count(Player player, RewardManager rewards);

    protected override void HandlePlayerUpdate() => Show(MeManager.MainPlayer!);
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnCollectionActive), () => Show(player));

    void Show(Player player)
    {
        var (owned, total) = Count(player, RewardManager.Instance);
        myText.Content = $"{owned} / {total}";
    }
}
