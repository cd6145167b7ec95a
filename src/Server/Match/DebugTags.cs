using Common;

namespace Server;

/// <summary>
/// Shows game masters what each toy is doing and why: its actions, goal, latency and energy appear as lines above its head.
/// </summary>
sealed class DebugTags(Match match)
{
    /// <summary>Time between two updates. Each update sends every line, so game masters who join later need no extra message.</summary>
    const int IntervalMilliseconds = 400;

    long nextUpdate;

    public void Step()
    {
        if (match.Scheduler.Now < nextUpdate) return;
        nextUpdate = match.Scheduler.Now + IntervalMilliseconds;
        var gameMasters = match.Everybody.Where(player => player is { Link: not null, Session.Player.IsGM: true }).ToList();
        if (gameMasters.Count == 0) return;
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { } toy) continue;
            var actions = toy.ActionHandler!.Actions.Select(action => action!.ActionType).Distinct().ToList();
            Send("actions", actions.Count == 0 ? "none" : string.Join(", ", actions));
            if (player.Brain is { } brain) Send("goal", brain.CurrentGoal is { } goal ? Describe(goal) : "strolling");
            else if (player.Session != null) Send("latency", $"{player.LeadSeconds * 1000:0} ms");
            Send("energy", $"{toy.Anger * 100 / Math.Max(1, toy.GetProp(PropType.MaxAnger))} %");

            void Send(string tag, string msg)
            {
                var message = new DebugTagMsg { CharacterId = toy.Id, Tag = tag, Msg = msg };
                foreach (var gameMaster in gameMasters) match.Send(gameMaster, MsgType.GAME_DEBUG_TAG, message);
            }
        }
    }

    static string Describe(RobotGoal goal) => goal.Target switch
    {
        null => $"{goal.Pos.X:0.0} {goal.Pos.Z:0.0}",
        CharacterEntity { Name: not "" } toy => toy.Name,
        var entity => $"{entity.Info.EntityType} {entity.Info.ClassId}",
    };
}
