using System.Numerics;
using Common;

namespace Server;

/// <summary>Several short fights in a row. Before each there is time for shopping, and nobody can be hurt.</summary>
abstract class RoundRules(Match match) : ModeRules(match)
{
    /// <summary>So long the winners of a bout cheer.</summary>
    const float CheerSeconds = 2;

    protected GameTeamMatch Bouts => (GameTeamMatch)Game;
    GameInfoTeamMatch Info => Bouts.InfoTeamMatch;

    public override bool IsPeace => !Bouts.IsStarted;

    /// <summary>So many coins more each gets who has lost a bout.</summary>
    protected virtual int Comfort => 0;

    public override void Begin()
    {
        foreach (var toy in Toys.ToList()) AddMoney(toy, Info.StartMoney - toy.Money);
        PrepareRound();
    }

    public override void Entered(MatchPlayer player)
    {
        if (Game.PhaseStartTime > 0) Match.Send(player, MsgType.GAME_PHASE_START_TIME, Since);
    }

    /// <summary>Since when the shops are open, or the bout runs.</summary>
    GameLongMsg Since => new() { Val = Game.PhaseStartTime };

    /// <summary>All stand at their places and may go shopping.</summary>
    protected virtual void PrepareRound()
    {
        Match.Mechanics.Stores.Refresh();
        Game.PhaseStartTime = Match.Scheduler.Now;
        Match.Broadcast(MsgType.GAME_PHASE_START_TIME, Since);
        Match.Scheduler.After(Info.MatchInterval, "a bout", () =>
        {
            if (Game.End) return;
            Bouts.StartMatch(Match.Scheduler.Now);
            Match.Broadcast(MsgType.GAME_START_MATCH, new GameMessageData());
        });
    }

    /// <param name="winner">The side that has won it; below 0 for none.</param>
    protected virtual void End(int winner)
    {
        if (!Bouts.IsStarted) return;
        // What shows the end of a bout reads the score.
        if (winner >= 0) SetScore(winner, ScoreOf(winner) + 1);
        Bouts.EndMatch(winner);
        Match.Broadcast(MsgType.GAME_END_MATCH, new GameMatchEndMsg { Winner = winner });
        if (winner >= 0 && Info.FactionScoreInfo is { } goal && ScoreOf(winner) >= goal.CompleteScore) Match.Complete(winner);
        else Match.Scheduler.After(CheerSeconds, "the next bout", () => Next(winner));
    }

    void Next(int lastWinner)
    {
        if (Game.End) return;
        Reset();
        foreach (var toy in Toys.ToList())
        {
            var hasLost = lastWinner >= 0 && toy.Faction != lastWinner;
            AddMoney(toy, Info.MoneyEachMatch + (hasLost ? Comfort : 0));
        }
        PrepareRound();
    }

    /// <summary>
    /// Everybody is well again, has in his hands what he had, and stands at his place. Clients do the same to their records.
    /// </summary>
    protected virtual void Reset()
    {
        Match.Skills.EndAll();
        // Or what is worn would stay behind with an owner, and be seen by nobody.
        foreach (var worn in Game.GetEntities<AccessoryEntity>().ToList()) Match.Remove(worn);
        var toys = Toys.ToList();
        foreach (var toy in toys)
        {
            Match.Actions.Refresh(toy, Match.Scheduler.Now);
            // Who stands at a start place would keep it from the others.
            toy.Pos = new Vector3(0, -100, 0);
        }
        var message = new ResetMatchMsg { CharacterList = [], PosList = [], RotList = [] };
        foreach (var toy in toys)
        {
            var (place, look) = CharacterFactory.FindSpawnPoint(Match, toy);
            Match.Movement.SetPos(toy, place);
            toy.Rot = look;
            message.CharacterList.Add(toy.Id);
            message.PosList.Add(place);
            message.RotList.Add(look);
        }
        Match.Broadcast(MsgType.GAME_RESET_MATCH, message);
    }

    /// <summary>In peace robots go shopping.</summary>
    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        if (!IsPeace) return null;
        var store = Match.Mechanics.Stores.FindStoresFor(toy).NearestTo(toy);
        return store == null ? new RobotGoal(toy.Pos) : new RobotGoal(store, 0.8f, isUrgent: true);
    }
}
