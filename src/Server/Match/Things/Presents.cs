using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>A small plane crosses a place and drops a crate there. First come, first served.</summary>
sealed class Presents(Match match)
{
    /// <summary>So far off robots run for it.</summary>
    const float Worth = 14;

    WeaponEntity? present;

    public void Send(Vector3 place)
    {
        if (Prepare(match, ClassIds.PresentPlane, place) is not { } plane) return;
        match.Add(plane);
        var half = plane.PlaneInfo.Radius / plane.PlaneInfo.Speed;
        match.Agenda.In(half, "a present", () => Drop(plane, place));
        match.Agenda.In(half * 2, "the end of a flight", () => match.Remove(plane));
    }

    /// <summary>A plane that is about to cross a place, from anywhere. Nobody sees it yet.</summary>
    public static PlaneEntity? Prepare(Match match, int classId, Vector3? over = null)
    {
        if (Scenery.Make(match.Game, classId, Vector3.Zero, Quaternion.Identity) is not PlaneEntity plane) return null;
        var info = plane.PlaneInfo;
        var random = Host.Current.Random;
        var dir = Space.Ahead(Space.Rotation(0, random.Next(360), 0));
        var middle = (over ?? info.Center) + Vector3.Cross(dir, Vector3.UnitY) * info.MaxOffset * (random.NextSingle() * 2 - 1);
        (plane.StartPos, plane.EndPos) = (middle - dir * info.Radius, middle + dir * info.Radius);
        plane.StartTime = match.Agenda.Now;
        (plane.Pos, plane.Rot) = (plane.StartPos, Space.Look(dir));
        return plane;
    }

    void Drop(PlaneEntity plane, Vector3 place)
    {
        if (match.Game.End) return;
        if (Scenery.Make(match.Game, ClassIds.Crate, match.Terrain.Firm(place), Quaternion.Identity) is not WeaponEntity crate) return;
        match.Actions.TryBegin((crate, new WeaponDropActionEntity { SourceId = plane.Id }));
        match.Add(crate);
        present = crate;
    }

    /// <summary>Those with empty hands want it, and every second of the others.</summary>
    public Wish? For(CharacterEntity toy)
    {
        if (present == null || !match.Game.HasEntity(present.Id)) return null;
        var isUntouched = present.Does(MyActionType.WeaponSpawn);
        var wants = toy.Weapon < 1 || match.Hands.HasRoom(toy) && toy.Id % 2 == 0;
        return isUntouched && wants && present.DistanceTo(toy) < Worth ? new Wish(present, 0.1f) : null;
    }
}
