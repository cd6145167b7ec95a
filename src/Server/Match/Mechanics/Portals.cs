using Common;

namespace Server;

/// <summary>Molehills that teleport toys to another molehill. A toy must step aside before a molehill takes it again.</summary>
sealed class Portals
{
    /// <summary>
    /// Minimum time for which molehills ignore a toy that has just been teleported. Until its client knows the new position, movement that
    /// was sent earlier can put the toy back into the first molehill.
    /// </summary>
    const float ReentryDelaySeconds = 1;

    readonly Match match;
    readonly List<PortalEntity> portals;

    /// <summary>Toys that have just been teleported, and the earliest time at which a molehill may take them again.</summary>
    readonly Dictionary<CharacterEntity, long> blockedUntil = [];

    public Portals(Match match)
    {
        (this.match, portals) = (match, [.. match.Game.GetEntities<PortalEntity>()]);
        foreach (var portal in portals) match.PathFinder.AddPortal(portal);
    }

    public void Step()
    {
        if (portals.Count == 0) return;
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { } toy) continue;
            if (FindPortal(toy) is { } portal)
            {
                if (blockedUntil.TryAdd(toy, match.Scheduler.TimeAfter(ReentryDelaySeconds))) Teleport(toy, portal);
            }
            else if (match.Scheduler.Now >= blockedUntil.GetValueOrDefault(toy)) blockedUntil.Remove(toy);
        }
    }

    PortalEntity? FindPortal(CharacterEntity toy)
    {
        if (toy.Health <= 0 || TerrainEffects.IsAirborne(toy)) return null;
        return portals.Find(portal => portal.Reaches(portal.PortalInfo.PhyInfo, toy));
    }

    void Teleport(CharacterEntity toy, PortalEntity portal)
    {
        match.Actions.StopAll(toy, MyActionType.Move);
        match.Actions.StopAll(toy, MyActionType.Slide);
        match.Movement.SetPos(toy, match.Movement.FindFreePos(toy, portal.PortalInfo.TargetPos));
        var transfer = new TransferActionEntity { Pos = toy.Pos, ActionList = [] };
        if (match.Actions.Start(toy, transfer)) match.Actions.Stop(toy, transfer);
    }
}
