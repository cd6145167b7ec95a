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
        SetScore(killer.Faction, GetScore(killer.Faction) + stars);
    }

    /// <summary>
    /// Ends the match if a side has reached the goal. This happens after all knock-outs of a step, because both sides may reach it together.
    /// Then the higher score wins, and after a tie, the next star decides.
    /// </summary>
    public override void Step()
    {
        if (Info.FactionScoreInfo is { } goal && FindLeadingSide() is { } side && GetScore(side) >= goal.CompleteScore) Match.Complete(side);
        else CheckTimeLimit();
    }
}
