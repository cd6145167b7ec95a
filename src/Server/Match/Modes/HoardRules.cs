using Common;

namespace Server;

/// <summary>Both sides gather things and carry them about. Whichever holds enough for a while has won.</summary>
/// <remarks>
/// What a side holds is summed up in every step, whatever has changed it. Only one side is counted at a time, and its keeper isn't named
/// anew while it is: clients would begin their countdown again.
/// </remarks>
/// <param name="goal">So many a side needs.</param>
/// <param name="delay">For so many seconds it must hold them.</param>
abstract class HoardRules(Match match, int goal, float delay) : ModeRules(match)
{
    /// <summary>Somebody who carries something is worth a detour of so many cells.</summary>
    const float Detour = 3;

    int? counted;
    long since;

    /// <summary>How many a toy carries.</summary>
    protected abstract int Has(CharacterEntity toy);

    /// <summary>Whether a thing is what is gathered.</summary>
    protected abstract bool IsWanted(GameEntity thing);

    /// <summary>From how far off robots run to one.</summary>
    protected virtual float InSight => 100;

    /// <summary>Tells everybody which side has enough; none when that is over.</summary>
    protected abstract void Announce(int? side);

    public override void Step()
    {
        for (var side = 0; side < Sides; side++)
        {
            var sum = ToysOf(side).Sum(Has);
            if (sum != ScoreOf(side)) SetScore(side, sum);
        }
        if (counted is { } holder && ScoreOf(holder) < goal) Count(null);
        for (var side = 0; side < Sides && counted == null; side++)
            if (ScoreOf(side) >= goal) Count(side);

        if (counted is { } winner && Match.Agenda.Since(since) >= delay) Match.Complete(winner);
        else LimitTime();
    }

    public override void Entered(MatchPlayer player)
    {
        if (counted != null) Match.Tell(player, MsgType.GAME_HELD_SINCE, new GameLongMsg { Val = since });
    }

    void Count(int? side)
    {
        (counted, since) = (side, Match.Agenda.Now);
        Announce(side);
    }

    /// <summary>
    /// The nearest thing to which no friend is nearer, or, with a weapon, the nearest enemy who carries some. Who has to stop a countdown
    /// leaves the things alone.
    /// </summary>
    public override Wish? Wish(CharacterEntity toy)
    {
        var mustStop = counted is { } side && side != toy.Faction;
        var thing = mustStop ? null : NearestThing(toy);
        var carrier = mustStop || toy.Weapon > 0 ? NearestCarrier(toy) : null;
        if (carrier != null && (thing == null || carrier.DistanceTo(toy) + Detour < thing.DistanceTo(toy))) return new Wish(carrier, 0.7f);
        return thing == null ? null : new Wish(thing, 0.1f);
    }

    GameEntity? NearestThing(CharacterEntity toy)
    {
        var friends = Match.FriendsOf(toy).ToList();
        return NearestFor(toy, InSight, thing => IsWanted(thing) && !friends.Exists(friend => IsNearer(friend, thing)));

        bool IsNearer(CharacterEntity friend, GameEntity thing) => friend.DistanceTo(thing) < toy.DistanceTo(thing);
    }

    CharacterEntity? NearestCarrier(CharacterEntity toy) => Toys
        .Where(other => other.Faction != toy.Faction && Has(other) > 0 && Match.Hits.IsInReach(other))
        .MinBy(other => Match.Crew.FeltDistance(other, toy));
}
