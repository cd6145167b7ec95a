using Common;

namespace Server;

/// <summary>What a kind of mode has of its own: how it begins, who wins and what it is worth.</summary>
abstract class ModeRules(Match match)
{
    static readonly Dictionary<GameType, Func<Match, ModeRules>> kinds = new()
    {
        [GameType.TeamNormal] = match => new BrawlRules(match),
        [GameType.TrainingNovice] = match => new PracticeRules(match),
    };

    protected Match Match => match;
    protected Game Game => match.Game;

    public static bool Exist(GameType type) => kinds.ContainsKey(type);

    public static ModeRules For(Match match) => kinds[match.Game.Info.GameType](match);

    /// <summary>Whether players gather before it begins. Otherwise it runs as soon as somebody comes.</summary>
    public virtual bool Gathers => true;

    /// <summary>Changes who somebody is in this mode.</summary>
    public virtual void Prepare(GamePlayerInfo seat) { }

    /// <summary>Called in every step while it is played.</summary>
    public virtual void Step() { }

    /// <summary>What leaving before the end costs, taken from the player.</summary>
    public Dictionary<PlayerItemType, int> Punish(MatchPlayer player)
    {
        if (!Game.Info.HasRank || player.Session is not { Player.Score: > Const.PROTECT_RANK_STAR } session) return [];
        var punishment = new Dictionary<PlayerItemType, int> { [PlayerItemType.Score] = Formula.AWARD_SCORE_TEAM(session.Player.Rank, end: false, win: false) };
        session.Change().Award(punishment);
        return punishment;
    }
}
