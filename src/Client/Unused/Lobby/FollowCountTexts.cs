/*
 * Two labels write a follow count of the player as plain digits, through HandlePlayerUpdate and
 * again whenever the event chosen in SubscribeTo is raised.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Shows how many followers the player has.</summary>
public sealed class FansCountText : PlayerUIBase
{
    public Text myText;

    /// <summary>
    /// A player must exist by now, as the "!" checks nothing at run time.
    /// </summary>
    protected override void HandlePlayerUpdate() => Show(MeManager.MainPlayer!);

    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnFansCountUpdate), () => Show(player));

    void Show(Player player) => myText.Content = $"{player.FansCount}";
}

/// <summary>Shows how many others the player follows.</summary>
public sealed class FollowerCountText : PlayerUIBase
{
    public Text myText;

    protected override void HandlePlayerUpdate() => Show(MeManager.MainPlayer!);

    /// <summary>
    /// Show is passed directly, so the event itself has to supply the player.
    /// </summary>
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnFollowersCountUpdate), Show);

    void Show(Player player) => myText.Content = $"{player.FollowersCount}";
}
