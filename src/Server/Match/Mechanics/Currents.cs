using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>What lies in a river drifts down it, round what stands there, until the river ends. Toys stand firm.</summary>
sealed class Currents(Match match)
{
    /// <summary>Half as wide as what drifts, and how far it goes aside when something stands in its way.</summary>
    const float Radius = 0.3f, Aside = 1.4f;

    readonly List<DriftingRegionEntity> rivers =
        [.. match.Game.GetEntities<DriftingRegionEntity>().Where(river => river.DriftingRegionInfo.PhyInfo != null)];
    readonly Dictionary<ActingEntity, DriftingActionEntity> drifting = [];

    public void Step()
    {
        if (rivers.Count == 0) return;
        foreach (var (thing, drift) in drifting.ToList())
            if (!thing.IsRunning(drift)) drifting.Remove(thing);
            else thing.Pos = drift.StartPos + drift.Dir * (drift.Speed * match.Scheduler.SecondsSince(drift.StartTime));
        var loose = match.Game.GetEntities<AccessoryEntity>().Where(thing => !drifting.ContainsKey(thing) && match.Items.IsAvailable(thing)).ToList();
        foreach (var thing in loose)
            if (rivers.Find(river => IsIn(river, thing.Pos)) is { } river) Drift(thing, river);
    }

    /// <summary>The place in a river that is nearest to another.</summary>
    public Vector3 NearestPosInRiver(Vector3 place)
    {
        if (rivers.Count == 0) return place;
        var river = rivers[0];
        var (_, aside) = Within(river, place);
        var outside = aside - Math.Clamp(aside, -HalfWidth(river), HalfWidth(river));
        return match.Movement.Ground.FindNearestWalkable(place - Side(river) * outside, match.Game.NavMask);
    }

    /// <summary>Straight on as far as the way is free, then slantwise past what stands there.</summary>
    void Drift(ActingEntity thing, DriftingRegionEntity river)
    {
        var info = river.DriftingRegionInfo;
        var (along, aside) = Within(river, thing.Pos);
        var dir = info.Dir;
        var length = Free(thing.Pos, dir, info.PhyInfo!.Hx - along);
        if (length < Radius)
        {
            // Rather back to the middle.
            var inwards = Side(river) * (aside > 0 ? -1 : 1);
            Vector3[] ways = [Space.Normal(info.Dir + inwards), Space.Normal(info.Dir - inwards)];
            dir = ways.MaxBy(way => Free(thing.Pos, way, Aside));
            length = Free(thing.Pos, dir, Aside);
            if (length < Radius) return;
        }
        var drift = new DriftingActionEntity { StartPos = thing.Pos, StartRot = thing.Rot, Speed = info.Speed, Dir = dir };
        if (!match.Actions.Start(thing, drift)) return;
        drifting[thing] = drift;
        match.Scheduler.After(length / info.Speed, "the end of a drift", () =>
        {
            if (!thing.IsRunning(drift)) return;
            thing.Pos = drift.StartPos + dir * length;
            match.Actions.Stop(thing, drift, new PosActionEndInfo { Cookie = drift.Cookie, Pos = thing.Pos, Rot = thing.Rot });
        });
    }

    float Free(Vector3 from, Vector3 dir, float most)
    {
        const float Piece = 0.2f;
        var step = dir * Piece;
        var free = 0f;
        for (var at = from; free + Piece <= most; at += step)
        {
            var reached = match.Movement.Ground.Move(at, step, Radius, match.Game.NavMask);
            if (Vector3.Distance(reached, at + step) > 0.02f) break;
            free += Piece;
        }
        return free;
    }

    /// <summary>The river's middle line is where both are 0.</summary>
    static (float Along, float Aside) Within(DriftingRegionEntity river, Vector3 place) =>
        (Vector3.Dot(place - river.Pos, river.DriftingRegionInfo.Dir), Vector3.Dot(place - river.Pos, Side(river)));

    static bool IsIn(DriftingRegionEntity river, Vector3 place)
    {
        var (along, aside) = Within(river, place);
        var bed = river.DriftingRegionInfo.PhyInfo!;
        return MathF.Abs(along) < bed.Hx - 1 && MathF.Abs(aside) <= bed.Hy;
    }

    static Vector3 Side(DriftingRegionEntity river) => Vector3.Cross(river.DriftingRegionInfo.Dir, Vector3.UnitY);

    static float HalfWidth(DriftingRegionEntity river) => river.DriftingRegionInfo.PhyInfo!.Hy - Radius;
}
