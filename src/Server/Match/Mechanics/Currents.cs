using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Makes accessories that lie in a river drift downstream and around obstacles, until the river ends. Toys aren't moved.</summary>
sealed class Currents(Match match)
{
    /// <summary>Radius of what drifts, and the length of its detours around obstacles.</summary>
    const float Radius = 0.3f, DetourLength = 1.4f;

    readonly List<DriftingRegionEntity> rivers =
        [.. match.Game.GetEntities<DriftingRegionEntity>().Where(river => river.DriftingRegionInfo.PhyInfo != null)];
    readonly Dictionary<ActingEntity, DriftingActionEntity> drifting = [];

    public void Step()
    {
        if (rivers.Count == 0) return;
        foreach (var (accessory, drift) in drifting.ToList())
            if (!accessory.IsRunning(drift)) drifting.Remove(accessory);
            else accessory.Pos = drift.StartPos + drift.Dir * (drift.Speed * match.Scheduler.SecondsSince(drift.StartTime));
        var lying = match.Game.GetEntities<AccessoryEntity>()
            .Where(accessory => !drifting.ContainsKey(accessory) && match.Items.IsAvailable(accessory)).ToList();
        foreach (var accessory in lying)
            if (rivers.Find(river => IsIn(river, accessory.Pos)) is { } river) Drift(accessory, river);
    }

    /// <summary>Returns the nearest position in the first river, or the given position if the map has none.</summary>
    public Vector3 NearestPosInRiver(Vector3 pos)
    {
        if (rivers.Count == 0) return pos;
        var river = rivers[0];
        var (_, aside) = ToRiverCoordinates(river, pos);
        var excess = aside - Math.Clamp(aside, -HalfWidth(river), HalfWidth(river));
        return match.Movement.Ground.FindNearestWalkable(pos - GetSideDirection(river) * excess, match.Game.NavMask);
    }

    /// <summary>Starts the next part of a drift: downstream as far as the way is free, otherwise diagonally past the obstacle.</summary>
    void Drift(ActingEntity thing, DriftingRegionEntity river)
    {
        var info = river.DriftingRegionInfo;
        var (along, aside) = ToRiverCoordinates(river, thing.Pos);
        var dir = info.Dir;
        var distance = GetFreeDistance(thing.Pos, dir, info.PhyInfo!.Hx - along);
        if (distance < Radius)
        {
            // If both ways are equally free, the one towards the middle wins.
            var towardsMiddle = GetSideDirection(river) * (aside > 0 ? -1 : 1);
            Vector3[] diagonals = [Space.NormalizeOrZero(info.Dir + towardsMiddle), Space.NormalizeOrZero(info.Dir - towardsMiddle)];
            dir = diagonals.MaxBy(diagonal => GetFreeDistance(thing.Pos, diagonal, DetourLength));
            distance = GetFreeDistance(thing.Pos, dir, DetourLength);
            if (distance < Radius) return;
        }
        var drift = new DriftingActionEntity { StartPos = thing.Pos, StartRot = thing.Rot, Speed = info.Speed, Dir = dir };
        if (!match.Actions.Start(thing, drift)) return;
        drifting[thing] = drift;
        match.Scheduler.After(distance / info.Speed, "the end of a drift", () =>
        {
            if (!thing.IsRunning(drift)) return;
            thing.Pos = drift.StartPos + dir * distance;
            match.Actions.Stop(thing, drift, new PosActionEndInfo { Cookie = drift.Cookie, Pos = thing.Pos, Rot = thing.Rot });
        });
    }

    float GetFreeDistance(Vector3 from, Vector3 dir, float max)
    {
        const float Piece = 0.2f;
        var step = dir * Piece;
        var distance = 0f;
        for (var pos = from; distance + Piece <= max; pos += step)
        {
            var reached = match.Movement.Ground.Move(pos, step, Radius, match.Game.NavMask);
            if (Vector3.Distance(reached, pos + step) > 0.02f) break;
            distance += Piece;
        }
        return distance;
    }

    /// <summary>Coordinates in cells, relative to the centre of the river.</summary>
    static (float Along, float Aside) ToRiverCoordinates(DriftingRegionEntity river, Vector3 pos) =>
        (Vector3.Dot(pos - river.Pos, river.DriftingRegionInfo.Dir), Vector3.Dot(pos - river.Pos, GetSideDirection(river)));

    static bool IsIn(DriftingRegionEntity river, Vector3 pos)
    {
        var (along, aside) = ToRiverCoordinates(river, pos);
        var shape = river.DriftingRegionInfo.PhyInfo!;
        return MathF.Abs(along) < shape.Hx - 1 && MathF.Abs(aside) <= shape.Hy;
    }

    static Vector3 GetSideDirection(DriftingRegionEntity river) => Vector3.Cross(river.DriftingRegionInfo.Dir, Vector3.UnitY);

    static float HalfWidth(DriftingRegionEntity river) => river.DriftingRegionInfo.PhyInfo!.Hy - Radius;
}
