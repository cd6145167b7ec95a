using Common;

namespace Server;

/// <summary>
/// Two sides earn stars by knocking each other out. The first side with enough stars wins. When the time is up, the side with more stars
/// wins.
/// </summary>
sealed class BrawlRules(Match match) : ModeRules(match)
{
    GameInfoTeamNormal Info => (GameInfoTeamNormal)Game.Info;

    public override void OnKnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        if (killer == null) return;
        var stars = Info.GetScore(victim.Level);
        AddScore(killer, stars);
        var score = GetScore(killer.Faction) + stars;
        SetScore(killer.Faction, score);
        if (Info.FactionScoreInfo is { } goal && score >= goal.CompleteScore) Match.Complete(killer.Faction);
    }

    public override void Step() => CheckTimeLimit();
}
