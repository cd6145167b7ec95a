using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The player's rank: its badge, the name of its grade and the player's stars in it.</summary>
public sealed class PlayerRank : PlayerItemWidget
{
    public RankSetter myBadge;

    /// <summary>One image for each star that a rank can have. Missing stars are pale.</summary>
    public List<Image> myPlaces;
    public Colour myMissingColour;

    /// <summary>Number of stars in the last rank, which has no maximum.</summary>
    public Text myCountText;

    protected override PlayerItemType ItemType => PlayerItemType.Score;

    protected override void HandleLanguageUpdate() => Show(MeManager.MainPlayer!);

    protected override void SubscribeTo(Player player)
    {
        base.SubscribeTo(player);
        // Also listen to changes of the rank, because it is only updated after the event for the stars.
        this.Listen(player, nameof(player.OnRankUpdate), Show);
    }

    protected override void Show(Player player)
    {
        var ranks = PlayerRankManager.Instance;
        var (maxStars, stars) = (ranks.GetRankScore(player.Rank), ranks.CalcRemainScore(player.Rank, player.Score));
        var hasTooMany = stars > myPlaces.Count;
        myBadge.SetRank(player.Rank);
        myCountText.Content = hasTooMany ? $"x{stars}" : "";
        for (var i = 0; i < myPlaces.Count; i++)
        {
            myPlaces[i].Obj.Active = i < (hasTooMany ? 1 : maxStars);
            myPlaces[i].Colour = i < stars ? new(1, 1, 1) : myMissingColour;
        }
    }
}
