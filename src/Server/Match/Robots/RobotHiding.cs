using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Lets a robot hide in tall grass from time to time, until an enemy comes by. Weak robots do it more often, but none twice in a row.
/// Otherwise all of them would sit there until the time is up.
/// </summary>
sealed class RobotHiding(Match match, MatchPlayer me)
{
    /// <summary>
    /// Maximum distance to the grass, and the distance at which an enemy keeps a robot from hiding or brings it out again.
    /// </summary>
    const float Far = 8, Near = 3;

    /// <summary>Space that two teammates need.</summary>
    const float Room = 0.9f;

    /// <summary>Milliseconds between two decisions whether to hide, and the longest time in hiding.</summary>
    const int Idea = 8000, Patience = 9000;

    /// <summary>Below this health, a robot hides at every second decision on average, otherwise at every eighth.</summary>
    const int Weak = 4000;

    long nextIdea = match.Scheduler.Now + Idea, until;
    bool hasHidden;

    CharacterEntity Character => me.Character!;

    /// <summary>Where the robot hides; null while it doesn't want to.</summary>
    public Vector3? Place { get; private set; }

    public void Think(long now)
    {
        if (Place is { } chosen && (now > until || IsSomebodyNear() || IsTaken(chosen))) Place = null;
        if (Place != null || now < nextIdea) return;
        nextIdea = now + Idea;
        var wantsToHide = !hasHidden && Host.Current.Random.Next(Character.Hp < Weak ? 2 : 8) == 0 && !IsSomebodyNear();
        hasHidden = wantsToHide;
        if (!wantsToHide) return;
        var grass = match.Terrain.Grass.Where(pos => Vector3.Distance(pos, Character.Pos) < Far)
            .Where(pos => !match.Rules.Shuns(pos) && !IsTaken(pos)).ToList();
        Place = grass.Count == 0 ? null : grass.MinBy(pos => Vector3.Distance(pos, Character.Pos));
        until = now + Patience;
    }

    /// <summary>Whether a teammate is already at a position, or about to get there first.</summary>
    bool IsTaken(Vector3 pos) => match.FriendsOf(Character).Any(friend =>
        Vector3.Distance(friend.Pos, pos) is < Room and var distance && distance < Vector3.Distance(Character.Pos, pos));

    bool IsSomebodyNear() => match.Game.GetEntities<CharacterEntity>().Any(other => other.Faction != Character.Faction && other.Health > 0
        && other.IsSeenBy(Character.Faction) && other.DistanceTo(Character) < Near);
}
