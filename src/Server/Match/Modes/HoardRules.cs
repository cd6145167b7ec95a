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

    int? holdingSide;
    long since;

    /// <summary>How many a toy carries.</summary>
    protected abstract int CarriedCount(CharacterEntity toy);

    /// <summary>Whether a thing is what is gathered.</summary>
    protected abstract bool IsCollectible(GameEntity thing);

    /// <summary>From how far off robots run to one.</summary>
    protected virtual float CollectibleRange => 100;

    /// <summary>Tells everybody which side has enough; none when that is over.</summary>
    protected abstract void Announce(int? side);

    public override void Step()
    {
        for (var side = 0; side < SideCount; side++)
        {
            var sum = ToysOf(side).Sum(CarriedCount);
            if (sum != ScoreOf(side)) SetScore(side, sum);
        }
        if (holdingSide is { } holder && ScoreOf(holder) < goal) Count(null);
        for (var side = 0; side < SideCount && holdingSide == null; side++)
            if (ScoreOf(side) >= goal) Count(side);

        if (holdingSide is { } winner && Match.Scheduler.SecondsSince(since) >= delay) Match.Complete(winner);
        else CheckTimeLimit();
    }

    public override void Entered(MatchPlayer player)
    {
        if (holdingSide != null) Match.Send(player, MsgType.GAME_PHASE_START_TIME, new GameLongMsg { Val = since });
    }

    void Count(int? side)
    {
        (holdingSide, since) = (side, Match.Scheduler.Now);
        Announce(side);
    }

    /// <summary>
    /// The nearest thing to which no friend is nearer, or, with a weapon, the nearest enemy who carries some. Who has to stop a countdown
    /// leaves the things alone.
    /// </summary>
    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        var mustStop = holdingSide is { } side && side != toy.Faction;
        var thing = mustStop ? null : NearestThing(toy);
        var carrier = mustStop || toy.Weapon > 0 ? NearestCarrier(toy) : null;
        if (carrier != null && (thing == null || carrier.DistanceTo(toy) + Detour < thing.DistanceTo(toy))) return new RobotGoal(carrier, 0.7f);
        return thing == null ? null : new RobotGoal(thing, 0.1f);
    }

    GameEntity? NearestThing(CharacterEntity toy)
    {
        var friends = Match.FriendsOf(toy).ToList();
        return NearestFor(toy, CollectibleRange, thing => IsCollectible(thing) && !friends.Exists(friend => IsNearer(friend, thing)));

        bool IsNearer(CharacterEntity friend, GameEntity thing) => friend.DistanceTo(thing) < toy.DistanceTo(thing);
    }

    CharacterEntity? NearestCarrier(CharacterEntity toy) => Toys
        .Where(other => other.Faction != toy.Faction && CarriedCount(other) > 0 && Match.Damage.CanBeHit(other))
        .MinBy(other => Match.Robots.WeightedDistance(other, toy));
}
