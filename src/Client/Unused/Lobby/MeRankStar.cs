namespace Client;

/// <summary>Shows the player's own stars.</summary>
public sealed class MeRankStar : RankStar
{
    protected override void WhenStarted() => Init(MeManager.MainPlayer!.Rank, MeManager.MainPlayer.Score);
}
