using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Free for all. By day, toys collect marbles and respawn after a knock-out. At night, fog closes in and nobody respawns. The richest
/// toy at dawn wins.
/// </summary>
sealed class GardenRules(Match match) : ModeRules(match)
{
    const float MarbleDropRange = 2, RobotMarbleRange = 6;

    /// <summary>Distance that robots keep from the fog.</summary>
    const float FogMargin = 2;

    readonly Fog fog = new(match, StatusIds.NightFog);
    ReduceRegionEntity? safeZone;

    GameInfoFreeFight Info => (GameInfoFreeFight)Game.Info;
    float Radius => safeZone!.CurrentScale * ((PhyCircleInfo)safeZone.ReduceRegionInfo.PhyInfo!).Radius;

    public override void Begin() => Match.Scheduler.After(Info.DayTime, "nightfall", () =>
    {
        safeZone = EntityFactory.Create(Game, Info.PoisonFog, Info.FogPos, Quaternion.Identity) as ReduceRegionEntity;
        if (safeZone == null) return;
        (safeZone.Scale, safeZone.StartTime) = (1, Match.Scheduler.Now);
        Match.Add(safeZone);
    });

    public override void Step()
    {
        if (safeZone != null) fog.Apply(safeZone.Pos, Radius);
        // The scoreboard of this mode shows how rich each toy is, so keep the scores up to date.
        foreach (var toy in Toys.ToList())
        {
            if (Game.PlayerKillRecorder.GetGameData(toy) is not { } data) continue;
            var difference = Wealth.Of(toy) - data.Score;
            if (difference != 0) AddScore(toy, difference);
        }
        var richest = Wealth.Rank(Toys)[0];
        // After a tie, the next marble or knock-out decides. If there is none in time, the ranking that players see decides.
        var isTie = Toys.Any(toy => toy != richest && Wealth.Of(toy) == Wealth.Of(richest));
        var endTime = Info.DayTime + Info.NightTime + (isTie ? OvertimeSeconds : 0);
        var isOver = Match.Scheduler.SecondsSince(Game.StartTime) >= endTime;
        // Once all others are knocked out at night, nobody can overtake the richest toy.
        var isDecided = safeZone != null && Toys.All(toy => toy.Health <= 0 || toy == richest && !isTie);
        if (isOver || isDecided) Match.Complete(richest.Faction);
    }

    public override void OnKnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        var dropped = victim.Money / 2;
        if (dropped == 0) return;
        AddMoney(victim, -dropped);
        Match.Items.Drop(victim, [.. Enumerable.Repeat(ClassIds.Marble, dropped)], MarbleDropRange);
    }

    public override float? GetRespawnSeconds(CharacterEntity toy) => safeZone == null ? Info.ReliveTime : null;

    public override List<int> FindBestToys() => [Wealth.Rank(Toys)[0].Id];

    public override int GetPlacement(MatchPlayer player) => Wealth.Rank(Toys).IndexOf(player.Character!);

    /// <summary>Robots collect marbles. At night they flee from the fog first.</summary>
    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        if (safeZone != null && fog.IsFleeing(toy, safeZone.Pos, Radius - FogMargin))
        {
            var isInFog = !Space.IsInCircle(toy.Pos, safeZone.Pos, Radius);
            return new RobotGoal(safeZone.Pos, ArrivalDistance: 1, IsUrgent: isInFog);
        }
        var marble = FindNearest(toy, RobotMarbleRange, entity => entity.Info.ClassId == ClassIds.Marble && !IsAvoided(entity.Pos));
        return marble == null ? null : new RobotGoal(marble, 0.1f);
    }

    public override bool IsAvoided(Vector3 pos) => safeZone != null && !Space.IsInCircle(pos, safeZone.Pos, Radius - FogMargin);
}
