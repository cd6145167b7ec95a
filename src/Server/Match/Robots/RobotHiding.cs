using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Now and then a robot sits down in tall grass, and comes out when somebody passes. Weak ones do it more often, but nobody twice running:
/// else all would sit there until the time is up.
/// </summary>
sealed class RobotHiding(Match match, MatchPlayer me)
{
    /// <summary>How far off the grass may be, and how near an enemy keeps a robot from hiding or brings it out again.</summary>
    const float Far = 8, Near = 3;

    /// <summary>Two friends need so much room.</summary>
    const float Room = 0.9f;

    /// <summary>Milliseconds between two ideas, and the longest that it sits.</summary>
    const int Idea = 8000, Patience = 9000;

    /// <summary>Below this health every second idea is to hide, else every eighth.</summary>
    const int Weak = 4000;

    long nextIdea = match.Scheduler.Now + Idea, until;
    bool hasHidden;

    CharacterEntity Character => me.Character!;

    /// <summary>Where it hides; none while it doesn't want to.</summary>
    public Vector3? Place { get; private set; }

    public void Think(long now)
    {
        if (Place is { } chosen && (now > until || IsSomebodyNear() || IsTaken(chosen))) Place = null;
        if (Place != null || now < nextIdea) return;
        nextIdea = now + Idea;
        var wants = !hasHidden && Host.Current.Random.Next(Character.Hp < Weak ? 2 : 8) == 0 && !IsSomebodyNear();
        hasHidden = wants;
        if (!wants) return;
        var grass = match.Terrain.Grass.Where(place => Vector3.Distance(place, Character.Pos) < Far)
            .Where(place => !match.Rules.Shuns(place) && !IsTaken(place)).ToList();
        Place = grass.Count == 0 ? null : grass.MinBy(place => Vector3.Distance(place, Character.Pos));
        until = now + Patience;
    }

    /// <summary>Whether a friend sits there already, or almost.</summary>
    bool IsTaken(Vector3 place) => match.FriendsOf(Character).Any(friend =>
        Vector3.Distance(friend.Pos, place) is < Room and var way && way < Vector3.Distance(Character.Pos, place));

    bool IsSomebodyNear() => match.Game.GetEntities<CharacterEntity>().Any(other => other.Faction != Character.Faction && other.Health > 0
        && other.IsSeenBy(Character.Faction) && other.DistanceTo(Character) < Near);
}
