using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>A small plane crosses a place and drops a crate there. First come, first served.</summary>
sealed class SupplyDrops(Match match)
{
    /// <summary>So far off robots run for it.</summary>
    const float Worth = 14;

    WeaponEntity? present;

    public void Send(Vector3 place)
    {
        if (CreatePlane(match, ClassIds.PresentPlane, place) is not { } plane) return;
        match.Add(plane);
        var half = plane.PlaneInfo.Radius / plane.PlaneInfo.Speed;
        match.Scheduler.After(half, "a present", () => Drop(plane, place));
        match.Scheduler.After(half * 2, "the end of a flight", () => match.Remove(plane));
    }

    /// <summary>A plane that is about to cross a place, from anywhere. Nobody sees it yet.</summary>
    public static PlaneEntity? CreatePlane(Match match, int classId, Vector3? over = null)
    {
        if (EntityFactory.Create(match.Game, classId, Vector3.Zero, Quaternion.Identity) is not PlaneEntity plane) return null;
        var info = plane.PlaneInfo;
        var random = Host.Current.Random;
        var dir = Space.ToDirection(Space.Rotation(0, random.Next(360), 0));
        var middle = (over ?? info.Center) + Vector3.Cross(dir, Vector3.UnitY) * info.MaxOffset * (random.NextSingle() * 2 - 1);
        (plane.StartPos, plane.EndPos) = (middle - dir * info.Radius, middle + dir * info.Radius);
        plane.StartTime = match.Scheduler.Now;
        (plane.Pos, plane.Rot) = (plane.StartPos, Space.LookAlong(dir));
        return plane;
    }

    void Drop(PlaneEntity plane, Vector3 place)
    {
        if (match.Game.End) return;
        if (EntityFactory.Create(match.Game, ClassIds.Crate, match.Terrain.NearestGround(place), Quaternion.Identity) is not WeaponEntity crate) return;
        match.Actions.TryBegin((crate, new WeaponDropActionEntity { SourceId = plane.Id }));
        match.Add(crate);
        present = crate;
    }

    /// <summary>Those with empty hands want it, and every second of the others.</summary>
    public RobotGoal? FindGoal(CharacterEntity toy)
    {
        if (present == null || !match.Game.HasEntity(present.Id)) return null;
        var isUntouched = present.IsRunning(MyActionType.WeaponSpawn);
        var wants = toy.Weapon < 1 || match.Holding.HasSpareSlot(toy) && toy.Id % 2 == 0;
        return isUntouched && wants && present.DistanceTo(toy) < Worth ? new RobotGoal(present, 0.1f) : null;
    }
}
