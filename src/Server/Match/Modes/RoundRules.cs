using System.Numerics;
using Common;

namespace Server;

/// <summary>Base class for modes with several short rounds. Before each round there is time for shopping, and nobody can be hurt.</summary>
abstract class RoundRules(Match match) : ModeRules(match)
{
    /// <summary>Time for which the winners of a round cheer.</summary>
    const float CheerSeconds = 2;

    protected GameTeamMatch RoundGame => (GameTeamMatch)Game;
    GameInfoTeamMatch Info => RoundGame.InfoTeamMatch;

    public override bool IsPeace => !RoundGame.IsStarted;

    /// <summary>Extra marbles for each toy that has lost a round.</summary>
    protected virtual int LoserBonus => 0;

    public override void Begin()
    {
        foreach (var toy in Toys.ToList()) AddMoney(toy, Info.StartMoney - toy.Money);
        PrepareRound();
    }

    public override void OnPlayerEntered(MatchPlayer player)
    {
        if (Game.PhaseStartTime > 0) Match.Send(player, MsgType.GAME_PHASE_START_TIME, PhaseStartMessage);
    }

    /// <summary>Message with the time when the stores opened or the round began.</summary>
    GameLongMsg PhaseStartMessage => new() { Val = Game.PhaseStartTime };

    /// <summary>Opens the stores for a while and then starts the round.</summary>
    protected virtual void PrepareRound()
    {
        Match.Mechanics.Stores.Refresh();
        Game.PhaseStartTime = Match.Scheduler.Now;
        Match.Broadcast(MsgType.GAME_PHASE_START_TIME, PhaseStartMessage);
        Match.Scheduler.After(Info.MatchInterval, "start of a round", () =>
        {
            if (Game.End) return;
            RoundGame.StartMatch(Match.Scheduler.Now);
            Match.Broadcast(MsgType.GAME_START_MATCH, new GameMessageData());
        });
    }

    /// <param name="winner">The side that has won the round; negative for none.</param>
    protected virtual void EndRound(int winner)
    {
        if (!RoundGame.IsStarted) return;
        // Set the score first, because clients read it to show the end of the round.
        if (winner >= 0) SetScore(winner, GetScore(winner) + 1);
        RoundGame.EndMatch(winner);
        Match.Broadcast(MsgType.GAME_END_MATCH, new GameMatchEndMsg { Winner = winner });
        if (winner >= 0 && Info.FactionScoreInfo is { } goal && GetScore(winner) >= goal.CompleteScore) Match.Complete(winner);
        else Match.Scheduler.After(CheerSeconds, "preparation of a round", () => StartNextRound(winner));
    }

    void StartNextRound(int lastWinner)
    {
        if (Game.End) return;
        ResetRound();
        foreach (var toy in Toys.ToList())
        {
            var hasLost = lastWinner >= 0 && toy.Faction != lastWinner;
            AddMoney(toy, Info.MoneyEachMatch + (hasLost ? LoserBonus : 0));
        }
        PrepareRound();
    }

    /// <summary>
    /// Gives all toys full health and puts them back at their spawn points. They keep the weapons that they hold. Clients do the same to
    /// their copy of the state.
    /// </summary>
    protected virtual void ResetRound()
    {
        Match.Skills.EndAll();
        // Remove all accessories. Those that are worn would still belong to a toy, but nobody could see them.
        foreach (var worn in Game.GetEntities<AccessoryEntity>().ToList()) Match.Remove(worn);
        var toys = Toys.ToList();
        foreach (var toy in toys)
        {
            Match.Actions.Refresh(toy, Match.Scheduler.Now);
            // Move the toy out of the way, because it would block a spawn point for the others.
            toy.Pos = new Vector3(0, -100, 0);
        }
        var message = new ResetMatchMsg { CharacterList = [], PosList = [], RotList = [] };
        foreach (var toy in toys)
        {
            var (pos, rot) = CharacterFactory.FindSpawnPoint(Match, toy);
            Match.Movement.SetPos(toy, pos);
            toy.Rot = rot;
            message.CharacterList.Add(toy.Id);
            message.PosList.Add(pos);
            message.RotList.Add(rot);
        }
        Match.Broadcast(MsgType.GAME_RESET_MATCH, message);
    }

    /// <summary>Robots go shopping between the rounds.</summary>
    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        if (!IsPeace) return null;
        var store = Match.Mechanics.Stores.FindStoresFor(toy).NearestTo(toy);
        return store == null ? new RobotGoal(toy.Pos) : new RobotGoal(store, 0.8f, isUrgent: true);
    }
}
