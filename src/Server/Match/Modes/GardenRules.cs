using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Everybody for himself. By day coins lie about and whoever falls comes back; by night fog closes in and nobody does.
/// The richest at dawn has won.
/// </summary>
sealed class GardenRules(Match match) : ModeRules(match)
{
    /// <summary>How far dropped coins hop, and from how far off robots run to some.</summary>
    const float Range = 2, CoinsInSight = 6;

    /// <summary>Robots keep so far from the fog.</summary>
    const float Margin = 2;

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
        // The table of all players counts coins.
        foreach (var toy in Toys.ToList())
        {
            if (Game.PlayerKillRecorder.GetGameData(toy) is not { } data) continue;
            var more = Wealth.Of(toy) - data.Score;
            if (more != 0) AddScore(toy, more);
        }
        var isDawn = Match.Scheduler.SecondsSince(Game.StartTime) >= Info.DayTime + Info.NightTime;
        // When nobody else stands, nobody can get past the richest any more.
        var richest = Wealth.Rank(Toys)[0];
        var isDecided = safeZone != null && Toys.All(toy => toy.Health <= 0 || toy == richest);
        if (isDawn || isDecided) Match.Complete(richest.Faction);
    }

    public override void KnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        var dropped = victim.Money / 2;
        if (dropped == 0) return;
        AddMoney(victim, -dropped);
        Match.Items.Drop(victim, [.. Enumerable.Repeat(ClassIds.Coin, dropped)], Range);
    }

    public override float? ReturnsAfter(CharacterEntity toy) => safeZone == null ? Info.ReliveTime : null;

    public override List<int> Best() => [Wealth.Rank(Toys)[0].Id];

    public override int PlaceOf(MatchPlayer player) => Wealth.Rank(Toys).IndexOf(player.Character!);

    /// <summary>Coins by day, and by night what is left of the garden.</summary>
    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        if (safeZone != null && fog.IsFleeing(toy, safeZone.Pos, Radius - Margin))
        {
            var isInFog = !Fog.IsClear(toy.Pos, safeZone.Pos, Radius);
            return new RobotGoal(safeZone.Pos, Near: 1, IsUrgent: isInFog);
        }
        var coin = NearestFor(toy, CoinsInSight, thing => thing.Info.ClassId == ClassIds.Coin && !Shuns(thing.Pos));
        return coin == null ? null : new RobotGoal(coin, 0.1f);
    }

    public override bool Shuns(Vector3 place) => safeZone != null && !Fog.IsClear(place, safeZone.Pos, Radius - Margin);
}
