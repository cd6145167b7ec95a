using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Sends small planes that drop a crate, which anybody can take.</summary>
sealed class SupplyDrops(Match match)
{
    /// <summary>Distance from which robots run for a crate.</summary>
    const float RobotRange = 14;

    WeaponEntity? lastCrate;

    public void Send(Vector3 pos)
    {
        if (CreatePlane(match, ClassIds.PresentPlane, pos) is not { } plane) return;
        match.Add(plane);
        var halfTime = plane.PlaneInfo.Radius / plane.PlaneInfo.Speed;
        match.Scheduler.After(halfTime, "supply drop", () => Drop(plane, pos));
        match.Scheduler.After(halfTime * 2, "removal of a plane", () => match.Remove(plane));
    }

    /// <summary>
    /// Creates a plane that will cross a position from a random direction. Players don't see it until it is added to the match.
    /// </summary>
    public static PlaneEntity? CreatePlane(Match match, int classId, Vector3? target = null)
    {
        if (EntityFactory.Create(match.Game, classId, Vector3.Zero, Quaternion.Identity) is not PlaneEntity plane) return null;
        var info = plane.PlaneInfo;
        var random = Host.Current.Random;
        var dir = Space.ToDirection(Space.Rotation(0, random.Next(360), 0));
        var centre = (target ?? info.Center) + Vector3.Cross(dir, Vector3.UnitY) * info.MaxOffset * (random.NextSingle() * 2 - 1);
        (plane.StartPos, plane.EndPos) = (centre - dir * info.Radius, centre + dir * info.Radius);
        plane.StartTime = match.Scheduler.Now;
        (plane.Pos, plane.Rot) = (plane.StartPos, Space.LookAlong(dir));
        return plane;
    }

    void Drop(PlaneEntity plane, Vector3 pos)
    {
        if (match.Game.End) return;
        if (EntityFactory.Create(match.Game, ClassIds.Crate, match.Terrain.FindNearestGround(pos), Quaternion.Identity)
            is not WeaponEntity crate) return;
        match.Actions.TryBegin((crate, new WeaponDropActionEntity { SourceId = plane.Id }));
        match.Add(crate);
        lastCrate = crate;
    }

    /// <summary>
    /// Returns the last crate as a goal for a robot, or null. Robots with an empty hand want it, and half of the robots with room for a
    /// spare weapon.
    /// </summary>
    public RobotGoal? FindGoal(CharacterEntity toy)
    {
        if (lastCrate == null || !match.Game.HasEntity(lastCrate.Id)) return null;
        var isUntouched = lastCrate.IsRunning(MyActionType.WeaponSpawn);
        var wantsCrate = toy.Weapon < 1 || match.Holding.HasSpareSlot(toy) && toy.Id % 2 == 0;
        return isUntouched && wantsCrate && lastCrate.DistanceTo(toy) < RobotRange ? new RobotGoal(lastCrate, 0.1f) : null;
    }
}
