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
    ReduceRegionEntity? clearing;

    GameInfoFreeFight Info => (GameInfoFreeFight)Game.Info;
    float Radius => clearing!.CurrentScale * ((PhyCircleInfo)clearing.ReduceRegionInfo.PhyInfo!).Radius;

    public override void Begin() => Match.Agenda.In(Info.DayTime, "nightfall", () =>
    {
        clearing = Scenery.Make(Game, Info.PoisonFog, Info.FogPos, Quaternion.Identity) as ReduceRegionEntity;
        if (clearing == null) return;
        (clearing.Scale, clearing.StartTime) = (1, Match.Agenda.Now);
        Match.Add(clearing);
    });

    public override void Step()
    {
        if (clearing != null) fog.Lie(clearing.Pos, Radius);
        // The table of all players counts coins.
        foreach (var toy in Toys.ToList())
        {
            if (Game.PlayerKillRecorder.GetGameData(toy) is not { } data) continue;
            var more = Wealth.Of(toy) - data.Score;
            if (more != 0) AddScore(toy, more);
        }
        var isDawn = Match.Agenda.Since(Game.StartTime) >= Info.DayTime + Info.NightTime;
        // When nobody else stands, nobody can get past the richest any more.
        var richest = Wealth.Rank(Toys)[0];
        var isDecided = clearing != null && Toys.All(toy => toy.Health <= 0 || toy == richest);
        if (isDawn || isDecided) Match.Complete(richest.Faction);
    }

    public override void KnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        var dropped = victim.Money / 2;
        if (dropped == 0) return;
        Pay(victim, -dropped);
        Match.Items.Drop(victim, [.. Enumerable.Repeat(ClassIds.Coin, dropped)], Range);
    }

    public override float? ReturnsAfter(CharacterEntity toy) => clearing == null ? Info.ReliveTime : null;

    public override List<int> Best() => [Wealth.Rank(Toys)[0].Id];

    public override int PlaceOf(MatchPlayer player) => Wealth.Rank(Toys).IndexOf(player.Character!);

    /// <summary>Coins by day, and by night what is left of the garden.</summary>
    public override Wish? Wish(CharacterEntity toy)
    {
        if (clearing != null && fog.Flees(toy, clearing.Pos, Radius - Margin))
        {
            var isInFog = !Fog.IsClear(toy.Pos, clearing.Pos, Radius);
            return new Wish(clearing.Pos, Near: 1, IsUrgent: isInFog);
        }
        var coin = NearestFor(toy, CoinsInSight, thing => thing.Info.ClassId == ClassIds.Coin && !Shuns(thing.Pos));
        return coin == null ? null : new Wish(coin, 0.1f);
    }

    public override bool Shuns(Vector3 place) => clearing != null && !Fog.IsClear(place, clearing.Pos, Radius - Margin);
}
