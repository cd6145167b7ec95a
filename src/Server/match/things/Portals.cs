using Common;

namespace Server;

/// <summary>In here, out there: whoever steps into a molehill comes out of another one. Before that takes him back he must have stepped aside.</summary>
sealed class Portals
{
    readonly Match match;
    readonly List<PortalEntity> portals;
    readonly HashSet<CharacterEntity> arrived = [];

    public Portals(Match match)
    {
        (this.match, portals) = (match, [.. match.Game.EntityDict.Values.OfType<PortalEntity>()]);
        foreach (var portal in portals) match.Paths.Take(portal);
    }

    public void Step()
    {
        if (portals.Count == 0) return;
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { } toy) continue;
            var portal = toy.Health > 0 && !Footing.IsAloft(toy) ? portals.Find(portal => Shapes.Touches(portal.PortalInfo.PhyInfo, portal.Pos, portal.Rot, 1, toy.Pos, 0)) : null;
            if (portal == null) arrived.Remove(toy);
            else if (arrived.Add(toy)) Pass(toy, portal);
        }
    }

    void Pass(CharacterEntity toy, PortalEntity portal)
    {
        match.Actions.StopAll(toy, MyActionType.Move);
        match.Actions.StopAll(toy, MyActionType.Slide);
        match.Movement.Put(toy, match.Movement.Apart(toy, portal.PortalInfo.TargetPos));
        var transfer = new TransferActionEntity { Pos = toy.Pos, ActionList = [] };
        if (match.Actions.Start(toy, transfer)) match.Actions.Stop(toy, transfer);
    }
}
