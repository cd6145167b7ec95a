using Common;

namespace Server;

/// <summary>
/// Base class for modes in which both sides collect items and carry them around. The side that holds enough items for a while wins.
/// </summary>
/// <remarks>
/// Each step counts the items of both sides again, whatever has changed. Only one side can have a winning countdown at a time. It is
/// announced only once, because clients restart the countdown with each announcement.
/// </remarks>
/// <param name="requiredCount">Number of items that a side needs.</param>
/// <param name="holdSeconds">How long the side must hold them, in seconds.</param>
abstract class HoardRules(Match match, int requiredCount, float holdSeconds) : ModeRules(match)
{
    /// <summary>Robots chase an enemy who carries items only if that enemy is this many cells closer than the nearest free item.</summary>
    const float MinCarrierAdvantage = 3;

    int? holdingSide;
    long holdingSince;

    /// <summary>Returns how many items a toy carries.</summary>
    protected abstract int GetCarriedCount(CharacterEntity toy);

    protected abstract bool IsCollectible(GameEntity entity);

    /// <summary>Distance from which robots run to an item.</summary>
    protected virtual float CollectibleRange => 100;

    /// <summary>Broadcasts which side holds enough items; null means that no side does any more.</summary>
    protected abstract void Announce(int? side);

    public override void Step()
    {
        for (var side = 0; side < SideCount; side++)
        {
            var total = GetToys(side).Sum(GetCarriedCount);
            if (total != GetScore(side)) SetScore(side, total);
        }
        if (holdingSide is { } holder && GetScore(holder) < requiredCount) SetHoldingSide(null);
        for (var side = 0; side < SideCount && holdingSide == null; side++)
            if (GetScore(side) >= requiredCount) SetHoldingSide(side);

        if (holdingSide is { } winner && Match.Scheduler.SecondsSince(holdingSince) >= holdSeconds) Match.Complete(winner);
        else CheckTimeLimit();
    }

    public override void OnPlayerEntered(MatchPlayer player)
    {
        if (holdingSide != null) Match.Send(player, MsgType.GAME_PHASE_START_TIME, new GameLongMsg { Val = holdingSince });
    }

    void SetHoldingSide(int? side)
    {
        (holdingSide, holdingSince) = (side, Match.Scheduler.Now);
        Announce(side);
    }

    /// <summary>
    /// Returns the nearest item that no teammate is closer to, or, for an armed robot, the nearest enemy who carries items. While the other
    /// side's countdown is running, robots ignore the items and always chase enemies who carry some.
    /// </summary>
    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        var mustStop = holdingSide is { } side && side != toy.Faction;
        var item = mustStop ? null : FindNearestItem(toy);
        var carrier = mustStop || toy.Weapon > 0 ? FindNearestCarrier(toy) : null;
        if (carrier != null && (item == null || carrier.DistanceTo(toy) + MinCarrierAdvantage < item.DistanceTo(toy)))
            return new RobotGoal(carrier);
        return item == null ? null : new RobotGoal(item, 0.1f);
    }

    GameEntity? FindNearestItem(CharacterEntity toy)
    {
        var friends = Match.GetTeammates(toy).ToList();
        return FindNearest(toy, CollectibleRange, entity => IsCollectible(entity) && !friends.Exists(friend => IsNearer(friend, entity)));

        bool IsNearer(CharacterEntity friend, GameEntity entity) => friend.DistanceTo(entity) < toy.DistanceTo(entity);
    }

    CharacterEntity? FindNearestCarrier(CharacterEntity toy) => Toys
        .Where(other => other.Faction != toy.Faction && GetCarriedCount(other) > 0 && Match.Damage.CanBeHit(other))
        .MinBy(other => Match.Robots.GetWeightedDistance(other, toy));
}
