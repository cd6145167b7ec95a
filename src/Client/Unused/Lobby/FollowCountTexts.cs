using Common;
using Engine;

namespace Client;

/// <summary>How many follow the player.</summary>
public sealed class FansCountText : PlayerUIBase
{
    public Text myText;

    protected override void HandlePlayerUpdate() => Show(MeManager.MainPlayer!);

    protected override void Follow(Player player) => this.Listen(player, nameof(player.OnFansCountUpdate), () => Show(player));

    void Show(Player player) => myText.Content = $"{player.FansCount}";
}

/// <summary>How many he follows.</summary>
public sealed class FollowerCountText : PlayerUIBase
{
    public Text myText;

    protected override void HandlePlayerUpdate() => Show(MeManager.MainPlayer!);

    protected override void Follow(Player player) => this.Listen(player, nameof(player.OnFollowersCountUpdate), Show);

    void Show(Player player) => myText.Content = $"{player.FollowersCount}";
}
