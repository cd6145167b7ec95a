namespace Client;

/// <summary>The stars of the own player.</summary>
public sealed class MeRankStar : RankStar
{
    protected override void WhenStarted() => Init(MeManager.MainPlayer!.Rank, MeManager.MainPlayer.Score);
}
