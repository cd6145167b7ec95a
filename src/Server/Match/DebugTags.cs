using Common;

namespace Server;

/// <summary>
/// Tells the game masters in a match what each toy is up to, as lines over its head: why it does what it does is seen at once.
/// </summary>
sealed class DebugTags(Match match)
{
    /// <summary>Milliseconds between two looks. Who comes in between sees all at the next one.</summary>
    const int IntervalMilliseconds = 400;

    long next;

    public void Step()
    {
        if (match.Scheduler.Now < next) return;
        next = match.Scheduler.Now + IntervalMilliseconds;
        var masters = match.Everybody.Where(player => player is { Link: not null, Session.Player.IsGM: true }).ToList();
        if (masters.Count == 0) return;
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { } toy) continue;
            var deeds = toy.ActionHandler!.Actions.Select(action => action!.ActionType).Distinct().ToList();
            Tell("does", deeds.Count == 0 ? "nothing" : string.Join(", ", deeds));
            if (player.Brain is { } mind) Tell("wants", mind.CurrentGoal is { } wish ? Name(wish) : "a walk");
            else if (player.Session != null) Tell("behind", $"{player.LeadSeconds * 1000:0} ms");
            Tell("energy", $"{toy.Anger * 100 / Math.Max(1, toy.GetProp(PropType.MaxAnger))} %");

            void Tell(string tag, string msg)
            {
                var line = new DebugTagMsg { CharacterId = toy.Id, Tag = tag, Msg = msg };
                foreach (var master in masters) match.Send(master, MsgType.GAME_DEBUG_TAG, line);
            }
        }
    }

    static string Name(RobotGoal wish) => wish.Target switch
    {
        null => $"{wish.Pos.X:0.0} {wish.Pos.Z:0.0}",
        CharacterEntity { Name: not "" } toy => toy.Name,
        var thing => $"{thing.Info.EntityType} {thing.Info.ClassId}",
    };
}
