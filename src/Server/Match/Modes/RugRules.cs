using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Pairs jump out of a paper plane onto an island that fog closes in on. Whoever falls may be brought back once, at a bench, by his
/// partner. The last pair has won.
/// </summary>
sealed class RugRules(Match match) : ModeRules(match)
{
    /// <summary>Who hasn't jumped by this share of the way falls out.</summary>
    const float LastExit = 0.87f;

    /// <summary>A robot whose partner is so far off runs until he is near again. It keeps so far from the fog.</summary>
    const float StartFollowingDistance = 7, StopFollowingDistance = 3, Margin = 1.5f;

    /// <summary>Seconds after which a new circle gets a present.</summary>
    const float PresentAfter = 4;

    readonly SupplyDrops supplyDrops = new(match);
    readonly Fog fog = new(match, ((GameInfoVudur)match.Game.Info).PosionStatus);
    readonly HashSet<CharacterEntity> repaired = [], following = [];

    /// <summary>The sides that are out, the first one first.</summary>
    readonly List<int> eliminated = [];

    List<OperateSkillEntity> benches = [];
    long nextFogDamage;

    GameVudur Island => (GameVudur)Game;
    GameInfoVudur Info => Island.InfoVudur;

    CharacterEntity? PartnerOf(CharacterEntity toy) => ToysOf(toy.Faction).FirstOrDefault(other => other != toy);

    // ---- the plane

    public override AwardFormulas Formulas => AwardFormulas.Rug;

    public override void Begin()
    {
        benches = [.. Game.GetEntities<OperateSkillEntity>().Where(bench => bench.Info.ClassId == Info.ReliveOperateEntity)];
        TakeOff();
        Close(0);
    }

    void TakeOff()
    {
        if (SupplyDrops.CreatePlane(Match, Info.PlaneClassId) is not { } plane) return;
        var info = plane.PlaneInfo;
        plane.CharacterList = [.. Toys.Select(toy => toy.Id)];
        Match.Add(plane);
        var flight = info.Radius * 2 / info.Speed;
        foreach (var toy in Toys.ToList())
        {
            Match.Movement.Halt(toy);
            Match.Actions.Start(toy, new RidePlaneActionEntity { PlaneId = plane.Id });
            // Partners jump together, if they are robots.
            var isPerson = Match.Seats.FindPlayer(toy) is { Brain: null };
            var share = isPerson ? LastExit : 0.2f + 0.6f * ((toy.Faction * 5 + 3) % 8 / 8f);
            Match.Scheduler.After(flight * share, "a jump", () => Jump(toy));
        }
        Match.Scheduler.After(flight, "the end of a flight", () => Match.Remove(plane));
    }

    /// <summary>Lets somebody jump where the plane is now.</summary>
    /// <returns>0, or the code that refuses it.</returns>
    public int Jump(CharacterEntity toy)
    {
        if (toy.ActionHandler!.Find<RidePlaneActionEntity>() is not { } ride) return ErrCode.CHARACTER_NOT_IN_PLANE;
        if (Game.GetEntity(ride.PlaneId) is not PlaneEntity plane) return ErrCode.CHARACTER_NOT_IN_PLANE;

        var seconds = Match.Scheduler.SecondsSince(plane.StartTime);
        var below = plane.StartPos + Space.Normal(plane.EndPos - plane.StartPos) * plane.PlaneInfo.Speed * seconds;
        plane.CharacterList.Remove(toy.Id);
        Match.Actions.Stop(toy, ride);
        Match.Movement.Teleport(toy, Match.Movement.FindFreePos(toy, DryPlaceNear(below)));
        if (plane.PlaneInfo.DropAction > 0) Match.Statuses.Start(plane.PlaneInfo.DropAction, toy, null);
        return 0;
    }

    /// <summary>Nobody falls into the sea, nor onto his partner.</summary>
    Vector3 DryPlaceNear(Vector3 place)
    {
        for (var distance = 0.5f; distance < 20; distance += 0.2f)
        {
            var at = place + Space.ToDirection(Space.Rotation(0, Host.Current.Random.Next(360), 0)) * distance;
            if (Match.PathFinder.IsSafe(at)) return at;
        }
        return Match.Movement.Ground.FindNearestWalkable(place, Game.NavMask);
    }

    public override bool IsAway(CharacterEntity toy) => toy.IsRunning(MyActionType.AppearAnimation) || toy.IsRunning(MyActionType.OnSky);

    // ---- the fog

    /// <summary>Begins a stage: after a while the circle shrinks to another one within it.</summary>
    void Close(int step)
    {
        if (Game.End) return;
        var before = step == 0 ? Info.PosionInitialRaidus : Info.PosionRadius[step - 1];
        var centre = PlaceInCircle(before - Info.PosionRadius[step]);
        Island.SetStep(step, Match.Scheduler.Now, centre);
        Match.Broadcast(MsgType.GAME_VUDUR_STEP, new VudurStepMsg { Step = step, StepTime = Match.Scheduler.Now, Center = centre });
        if (step > 0) Match.Scheduler.After(PresentAfter, "a present plane", () => supplyDrops.Send(centre));
        var length = Info.PosionDelay[step] + Info.PosionDuration[step];
        if (step + 1 < Info.PosionRadius.Count) Match.Scheduler.After(length, "the next circle", () => Close(step + 1));
    }

    /// <summary>Any place so near to the middle of the circle, or the middle itself when chance finds none.</summary>
    Vector3 PlaceInCircle(float near)
    {
        for (var tries = 0; tries < 50; tries++)
        {
            var place = Match.PathFinder.RandomPos();
            if (Vector3.Distance(place, Island.Center) <= near) return place;
        }
        return Island.Center;
    }

    public override void Step()
    {
        var (radius, centre, _) = Island.Circle();
        fog.Apply(centre, radius);
        if (Match.Scheduler.Now >= nextFogDamage) ApplyFogDamage(centre, radius);
        Judge();
    }

    /// <summary>Each circle hurts one point more than the last, and the first one more than any other fog.</summary>
    void ApplyFogDamage(Vector3 centre, float radius)
    {
        nextFogDamage = Match.Scheduler.Now + 1000;
        foreach (var toy in Toys.Where(toy => toy.Health > 0 && !IsAway(toy) && !Fog.IsClear(toy.Pos, centre, radius)).ToList())
            Match.Damage.ApplyDamage(toy, null, Island.Step + 1, DamageType.Poison);
    }

    // ---- who is out

    public override float? ReturnsAfter(CharacterEntity toy) => null;

    /// <summary>Whom somebody could bring back.</summary>
    CharacterEntity? FindRevivablePartner(CharacterEntity toy)
    {
        if (toy.Health <= 0 || PartnerOf(toy) is not { Health: <= 0 } partner) return null;
        return repaired.Contains(partner) ? null : partner;
    }

    public override bool IsOfUse(OperateSkillEntity device, CharacterEntity toy) =>
        device.Info.ClassId == Info.ReliveOperateEntity && FindRevivablePartner(toy) != null;

    public override void Operated(CharacterEntity toy, OperateSkillEntity device)
    {
        if (FindRevivablePartner(toy) is not { } partner) return;
        repaired.Add(partner);
        Match.Knockouts.Respawn(partner, Match.Movement.FindFreePos(partner, device.Pos + Vector3.UnitX), toy.Rot);
    }

    /// <summary>A pair that is down is out, and may leave; the others play on.</summary>
    void Judge()
    {
        var sides = Toys.Select(toy => toy.Faction).Distinct().ToList();
        foreach (var side in sides.Except(eliminated).Where(IsDown).ToList())
        {
            // One pair wins, and be it that all lie there.
            if (eliminated.Count + 1 >= sides.Count) break;
            eliminated.Add(side);
            foreach (var player in Match.Seats.People.Where(player => player.Info.Faction == side).ToList())
                Match.Finish(player, new(IsWon: false, WinSide: -1, Best: [], PlaceOf(player)));
        }
        var left = sides.Except(eliminated).ToList();
        if (left.Count == 1) Match.Complete(left[0]);

        bool IsDown(int side) => ToysOf(side).All(toy => toy.Health <= 0);
    }

    /// <summary>The last pair.</summary>
    public override List<int> Best() => [.. Toys.Where(toy => !eliminated.Contains(toy.Faction)).Select(toy => toy.Id)];

    public override int PlaceOf(MatchPlayer player)
    {
        // The first who fell are last.
        var fell = eliminated.IndexOf(player.Info.Faction);
        return fell < 0 ? 0 : SideCount - 1 - fell;
    }

    // ---- robots

    /// <summary>At first all look for weapons; the closer the circle, the farther they look for enemies.</summary>
    public override float SightRange => 1.5f + Island.Step;

    public override bool Stays(CharacterEntity toy) => Match.Mechanics.Devices.IsBusy(toy) && !Foes(toy).Any();

    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        if (IsAway(toy)) return new RobotGoal(toy.Pos);
        if (fog.IsFleeing(toy, Island.Center, NextRadius - Margin))
        {
            var (radius, centre, _) = Island.Circle();
            var isInFog = !Fog.IsClear(toy.Pos, centre, radius);
            return new RobotGoal(Island.Center, Near: MathF.Max(1, NextRadius / 2), IsUrgent: isInFog);
        }
        if (FindRevivablePartner(toy) != null)
        {
            var bench = benches.Where(bench => !Shuns(bench.Pos)).NearestTo(toy);
            if (bench != null) return new RobotGoal(bench, 0.6f);
        }
        if (supplyDrops.FindGoal(toy) is { } present) return present;
        if (toy.Weapon < 1 || PartnerOf(toy) is not { Health: > 0 } partner) return null;
        return Follows(toy, partner) && !Shuns(partner.Pos) ? new RobotGoal(partner, 2) : null;
    }

    /// <summary>One of a pair goes ahead, a person or whoever was here first. Else both would run to and fro.</summary>
    bool Follows(CharacterEntity toy, CharacterEntity partner)
    {
        var isFirst = Match.Seats.FindPlayer(partner) is { Brain: not null } && toy.Id < partner.Id;
        var way = partner.DistanceTo(toy);
        if (way > StartFollowingDistance && !isFirst) following.Add(toy);
        else if (way < StopFollowingDistance) following.Remove(toy);
        return following.Contains(toy);
    }

    /// <summary>Whoever isn't in the next circle goes there in time.</summary>
    public override bool Shuns(Vector3 place)
    {
        if (Fog.IsClear(place, Island.Center, MathF.Max(1, NextRadius - Margin))) return false;
        var (radius, centre, done) = Island.Circle();
        return done > 0 || !Fog.IsClear(place, centre, radius - Margin);
    }

    float NextRadius => Info.PosionRadius[Island.Step];
}
