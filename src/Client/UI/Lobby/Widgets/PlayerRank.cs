using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The player's rank: its badge, its name, and how many of its stars he has.</summary>
public sealed class PlayerRank : PlayerItemWidget
{
    public RankSetter myBadge;

    /// <summary>A place for each star that a rank can take, pale as long as the star is missing.</summary>
    public List<Image> myPlaces;
    public Colour myMissingColour;

    /// <summary>Counts them in the last rank, which has no end.</summary>
    public Text myCountText;

    protected override PlayerItemType ItemType => PlayerItemType.Score;

    protected override void HandleLanguageUpdate() => Show(MeManager.MainPlayer!);

    protected override void Follow(Player player)
    {
        base.Follow(player);
        // The rank follows the stars only after they are told.
        this.Listen(player, nameof(player.OnRankUpdate), Show);
    }

    protected override void Show(Player player)
    {
        var ranks = PlayerRankManager.Instance;
        var (places, stars) = (ranks.GetRankScore(player.Rank), ranks.CalcRemainScore(player.Rank, player.Score));
        var isMany = stars > myPlaces.Count;
        myBadge.SetRank(player.Rank);
        myCountText.Content = isMany ? $"x{stars}" : "";
        for (var i = 0; i < myPlaces.Count; i++)
        {
            myPlaces[i].Obj.Active = i < (isMany ? 1 : places);
            myPlaces[i].Colour = i < stars ? new(1, 1, 1) : myMissingColour;
        }
    }
}
