using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Lets a robot hide in tall grass from time to time, until an enemy comes by. Weak robots hide more often, but no robot hides twice in a
/// row. Otherwise all of them would sit there until the time is up.
/// </summary>
sealed class RobotHiding(Match match, MatchPlayer player)
{
    const float MaxGrassDistance = 8, EnemyRange = 3;

    /// <summary>Space that two teammates need.</summary>
    const float MinSpacing = 0.9f;

    const int DecisionIntervalMilliseconds = 8000, MaxHideMilliseconds = 9000;

    /// <summary>Below this health, a robot hides at every second decision on average, otherwise at every eighth.</summary>
    const int LowHp = 4000;

    long nextDecision = match.Scheduler.Now + DecisionIntervalMilliseconds, hideUntil;
    bool hasHidden;

    CharacterEntity Character => player.Character!;

    /// <summary>Where the robot hides; null while it doesn't want to.</summary>
    public Vector3? Position { get; private set; }

    public void Think(long now)
    {
        if (Position is { } chosen && (now > hideUntil || IsEnemyNear() || IsTaken(chosen))) Position = null;
        if (Position != null || now < nextDecision) return;
        nextDecision = now + DecisionIntervalMilliseconds;
        var wantsToHide = !hasHidden && Host.Current.Random.Next(Character.Hp < LowHp ? 2 : 8) == 0 && !IsEnemyNear();
        hasHidden = wantsToHide;
        if (!wantsToHide) return;
        var grass = match.Terrain.GrassPositions.Where(pos => Vector3.Distance(pos, Character.Pos) < MaxGrassDistance)
            .Where(pos => !match.Rules.IsAvoided(pos) && !IsTaken(pos)).ToList();
        Position = grass.Count == 0 ? null : grass.MinBy(pos => Vector3.Distance(pos, Character.Pos));
        hideUntil = now + MaxHideMilliseconds;
    }

    /// <summary>Whether a teammate is already at a position, or about to get there first.</summary>
    bool IsTaken(Vector3 pos) => match.GetTeammates(Character).Any(friend =>
        Vector3.Distance(friend.Pos, pos) is < MinSpacing and var distance && distance < Vector3.Distance(Character.Pos, pos));

    /// <summary>Whether an enemy is so close that the robot doesn't hide, or comes out again.</summary>
    bool IsEnemyNear() => match.Game.GetEntities<CharacterEntity>().Any(other => other.Faction != Character.Faction && other.Health > 0
        && other.IsSeenBy(Character.Faction) && other.DistanceTo(Character) < EnemyRange);
}
