using Common;

namespace Server;

/// <summary>
/// Tells the game masters in a match what each toy is up to, as lines over its head: why it does what it does is seen at once.
/// </summary>
sealed class DebugTags(Match match)
{
    /// <summary>Milliseconds between two looks. Who comes in between sees all at the next one.</summary>
    const int Every = 400;

    long next;

    public void Step()
    {
        if (match.Agenda.Now < next) return;
        next = match.Agenda.Now + Every;
        var masters = match.Everybody.Where(player => player is { Link: not null, Session.Player.IsGM: true }).ToList();
        if (masters.Count == 0) return;
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { } toy) continue;
            var deeds = toy.ActionHandler!.Actions.Select(action => action!.ActionType).Distinct().ToList();
            Tell("does", deeds.Count == 0 ? "nothing" : string.Join(", ", deeds));
            if (player.Mind is { } mind) Tell("wants", mind.Wanted is { } wish ? Name(wish) : "a walk");
            else if (player.Session != null) Tell("behind", $"{player.Lead * 1000:0} ms");
            Tell("energy", $"{toy.Anger * 100 / Math.Max(1, toy.GetProp(PropType.MaxAnger))} %");

            void Tell(string tag, string msg)
            {
                var line = new DebugTagMsg { CharacterId = toy.Id, Tag = tag, Msg = msg };
                foreach (var master in masters) match.Tell(master, MsgType.GAME_DEBUG_TAG, line);
            }
        }
    }

    static string Name(Wish wish) => wish.Goal switch
    {
        null => $"{wish.Place.X:0.0} {wish.Place.Z:0.0}",
        CharacterEntity { Name: not "" } toy => toy.Name,
        var thing => $"{thing.Info.EntityType} {thing.Info.ClassId}",
    };
}
