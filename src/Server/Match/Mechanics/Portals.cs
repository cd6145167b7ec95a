using Common;

namespace Server;

/// <summary>
/// In here, out there: whoever steps into a molehill comes out of another one. Before that takes him back he must have stepped aside.
/// </summary>
sealed class Portals
{
    /// <summary>
    /// Seconds until his client surely knows where he has come out. What it sent before can put him into that hole once more.
    /// </summary>
    const float ReentryDelaySeconds = 1;

    readonly Match match;
    readonly List<PortalEntity> portals;

    /// <summary>Until when no hole takes those who have just passed.</summary>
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
            if (PortalUnder(toy) is { } portal)
            {
                if (blockedUntil.TryAdd(toy, match.Scheduler.TimeAfter(ReentryDelaySeconds))) Teleport(toy, portal);
            }
            else if (match.Scheduler.Now >= blockedUntil.GetValueOrDefault(toy)) blockedUntil.Remove(toy);
        }
    }

    PortalEntity? PortalUnder(CharacterEntity toy)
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
