/*
 * Moves drifting accessories to where start position, direction, speed and elapsed time put them,
 * then starts drifts for available accessories lying in a river. A drift is one straight leg whose
 * free length is measured beforehand, and a scheduled callback ends it there. The next step drops
 * the finished leg before it searches, so it can start another leg at once from the new position.
 */
using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Makes accessories that lie in a river drift downstream and around obstacles, until the river ends. Toys aren't moved.</summary>
sealed class Currents(Match match)
{
    const float AccessoryRadius = 0.3f, DetourLength = 1.4f;

    readonly List<DriftingRegionEntity> rivers =
        [.. match.Game.GetEntities<DriftingRegionEntity>().Where(river => river.DriftingRegionInfo.PhyInfo != null)];
    /// <summary>
    /// The latest drift started for an accessory. An entry can outlive its action until the next
    /// Step removes it, and until then no new drift starts.
    /// </summary>
    readonly Dictionary<ActingEntity, DriftingActionEntity> driftActions = [];

    public void Step()
    {
        if (rivers.Count == 0) return;
        foreach (var (accessory, drift) in driftActions.ToList())
            if (!accessory.IsRunning(drift)) driftActions.Remove(accessory);
            else accessory.Pos = drift.StartPos + drift.Dir * (drift.Speed * match.Scheduler.SecondsSince(drift.StartTime));
        var lyingAccessories = match.Game.GetEntities<AccessoryEntity>()
            .Where(accessory => !driftActions.ContainsKey(accessory) && match.Items.IsAvailable(accessory)).ToList();
        foreach (var accessory in lyingAccessories)
            if (rivers.Find(river => IsIn(river, accessory.Pos)) is { } river) Drift(accessory, river);
    }

    /// <summary>Returns the nearest position in the first river, or the given position if the map has none.</summary>
    public Vector3 FindNearestPosInRiver(Vector3 pos)
    {
        if (rivers.Count == 0) return pos;
        var river = rivers[0];
        var (_, across) = ToRiverCoordinates(river, pos);
        // Zero between the limits. With Hy 3 the limit is 2.7, so across 4 gives an excess of 1.3
        // to move back sideways. The position along the river isn't limited.
        var excess = across - Math.Clamp(across, -GetHalfWidth(river), GetHalfWidth(river));
        return match.Movement.Ground.FindNearestWalkable(pos - GetSideDirection(river) * excess, match.Game.NavMask);
    }

    /// <summary>Starts the next part of a drift: downstream until something is in the way, or diagonally past an obstacle.</summary>
    void Drift(ActingEntity accessory, DriftingRegionEntity river)
    {
        var info = river.DriftingRegionInfo;
        var (along, across) = ToRiverCoordinates(river, accessory.Pos);
        var dir = info.Dir;
        var distance = GetFreeDistance(accessory.Pos, dir, info.PhyInfo!.Hx - along);
        if (distance < AccessoryRadius)
        {
            // If both diagonals are equally free, prefer the one towards the middle.
            var towardsMiddle = GetSideDirection(river) * (across > 0 ? -1 : 1);
            Vector3[] diagonals = [Space.NormalizeOrZero(info.Dir + towardsMiddle), Space.NormalizeOrZero(info.Dir - towardsMiddle)];
            dir = diagonals.MaxBy(diagonal => GetFreeDistance(accessory.Pos, diagonal, DetourLength));
            distance = GetFreeDistance(accessory.Pos, dir, DetourLength);
            if (distance < AccessoryRadius) return;
        }
        var drift = new DriftingActionEntity { StartPos = accessory.Pos, StartRot = accessory.Rot, Speed = info.Speed, Dir = dir };
        if (!match.Actions.Start(accessory, drift)) return;
        driftActions[accessory] = drift;
        match.Scheduler.After(distance / info.Speed, "end of a drift", () =>
        {
            // If the drift has already ended in another way, the accessory's position must not be
            // overwritten.
            if (!accessory.IsRunning(drift)) return;
            accessory.Pos = drift.StartPos + dir * distance;
            match.Actions.Stop(accessory, drift, new PosActionEndInfo { Cookie = drift.Cookie, Pos = accessory.Pos, Rot = accessory.Rot });
        });
    }

    /// <summary>
    /// Probes in pieces of 0.2 and stops at the first one whose end is missed by more than 0.02.
    /// The result counts whole pieces, so a result below AccessoryRadius means that at most one was
    /// free. The direction must have length 1 for the count to be a distance.
    /// </summary>
    float GetFreeDistance(Vector3 from, Vector3 dir, float max)
    {
        const float Piece = 0.2f;
        var step = dir * Piece;
        var distance = 0f;
        for (var pos = from; distance + Piece <= max; pos += step)
        {
            var reached = match.Movement.Ground.Move(pos, step, AccessoryRadius, match.Game.NavMask);
            if (Vector3.Distance(reached, pos + step) > 0.02f) break;
            distance += Piece;
        }
        return distance;
    }

    /// <summary>Returns the distances of a position from the centre of the river, in cells.</summary>
    static (float Along, float Across) ToRiverCoordinates(DriftingRegionEntity river, Vector3 pos) =>
        (Vector3.Dot(pos - river.Pos, river.DriftingRegionInfo.Dir), Vector3.Dot(pos - river.Pos, GetSideDirection(river)));

    /// <summary>
    /// Leaves out the last cell at each end, so that a drift that reached the end doesn't restart.
    /// With Hx 10, an accessory at 4 has up to 6 to go and stops near 10, beyond the limit of 9.
    /// </summary>
    static bool IsIn(DriftingRegionEntity river, Vector3 pos)
    {
        var (along, across) = ToRiverCoordinates(river, pos);
        var shape = river.DriftingRegionInfo.PhyInfo!;
        return MathF.Abs(along) < shape.Hx - 1 && MathF.Abs(across) <= shape.Hy;
    }

    static Vector3 GetSideDirection(DriftingRegionEntity river) => Vector3.Cross(river.DriftingRegionInfo.Dir, Vector3.UnitY);

    /// <summary>
    /// Hy must be at least AccessoryRadius, since Math.Clamp throws when its minimum exceeds its
    /// maximum.
    /// </summary>
    static float GetHalfWidth(DriftingRegionEntity river) => river.DriftingRegionInfo.PhyInfo!.Hy - AccessoryRadius;
}
