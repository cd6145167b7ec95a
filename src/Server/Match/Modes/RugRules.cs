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
    const float Apart = 7, Together = 3, Margin = 1.5f;

    /// <summary>Seconds after which a new circle gets a present.</summary>
    const float PresentAfter = 4;

    readonly Presents presents = new(match);
    readonly Fog fog = new(match, ((GameInfoVudur)match.Game.Info).PosionStatus);
    readonly HashSet<CharacterEntity> repaired = [], following = [];

    /// <summary>The sides that are out, the first one first.</summary>
    readonly List<int> beaten = [];

    List<OperateSkillEntity> benches = [];
    long nextSting;

    GameVudur Island => (GameVudur)Game;
    GameInfoVudur Info => Island.InfoVudur;

    CharacterEntity? PartnerOf(CharacterEntity toy) => ToysOf(toy.Faction).FirstOrDefault(other => other != toy);

    // ---- the plane

    public override AwardFormulas Formulas => AwardFormulas.Rug;

    public override void Begin()
    {
        benches = [.. Game.All<OperateSkillEntity>().Where(bench => bench.Info.ClassId == Info.ReliveOperateEntity)];
        TakeOff();
        Close(0);
    }

    void TakeOff()
    {
        if (Presents.Prepare(Match, Info.PlaneClassId) is not { } plane) return;
        var info = plane.PlaneInfo;
        plane.CharacterList = [.. Toys.Select(toy => toy.Id)];
        Match.Add(plane);
        var flight = info.Radius * 2 / info.Speed;
        foreach (var toy in Toys.ToList())
        {
            Match.Movement.Halt(toy);
            Match.Actions.Start(toy, new RidePlaneActionEntity { PlaneId = plane.Id });
            // Partners jump together, if they are robots.
            var isPerson = Match.Seats.Of(toy) is { Mind: null };
            var share = isPerson ? LastExit : 0.2f + 0.6f * ((toy.Faction * 5 + 3) % 8 / 8f);
            Match.Agenda.In(flight * share, "a jump", () => Jump(toy));
        }
        Match.Agenda.In(flight, "the end of a flight", () => Match.Remove(plane));
    }

    /// <summary>Lets somebody jump where the plane is now.</summary>
    /// <returns>0, or the code that refuses it.</returns>
    public int Jump(CharacterEntity toy)
    {
        if (toy.ActionHandler!.Find<RidePlaneActionEntity>() is not { } ride) return ErrCode.CHARACTER_NOT_IN_PLANE;
        if (Game.GetEntity(ride.PlaneId) is not PlaneEntity plane) return ErrCode.CHARACTER_NOT_IN_PLANE;

        var seconds = Match.Agenda.Since(plane.StartTime);
        var below = plane.StartPos + Space.Normal(plane.EndPos - plane.StartPos) * plane.PlaneInfo.Speed * seconds;
        plane.CharacterList.Remove(toy.Id);
        Match.Actions.Stop(toy, ride);
        Match.Movement.Bring(toy, Match.Movement.Apart(toy, DryPlaceNear(below)));
        if (plane.PlaneInfo.DropAction > 0) Match.Statuses.Start(plane.PlaneInfo.DropAction, toy, null);
        return 0;
    }

    /// <summary>Nobody falls into the sea, nor onto his partner.</summary>
    Vector3 DryPlaceNear(Vector3 place)
    {
        for (var distance = 0.5f; distance < 20; distance += 0.2f)
        {
            var at = place + Space.Ahead(Space.Rotation(0, Host.Current.Random.Next(360), 0)) * distance;
            if (Match.Paths.IsSafe(at)) return at;
        }
        return Match.Movement.Ground.Nearest(place, Game.NavMask);
    }

    public override bool IsAway(CharacterEntity toy) => toy.Does(MyActionType.AppearAnimation) || toy.Does(MyActionType.OnSky);

    // ---- the fog

    /// <summary>Begins a stage: after a while the circle shrinks to another one within it.</summary>
    void Close(int step)
    {
        if (Game.End) return;
        var before = step == 0 ? Info.PosionInitialRaidus : Info.PosionRadius[step - 1];
        var centre = PlaceInCircle(before - Info.PosionRadius[step]);
        Island.SetStep(step, Match.Agenda.Now, centre);
        Match.Tell(MsgType.GAME_VUDUR_STEP, new VudurStepMsg { Step = step, StepTime = Match.Agenda.Now, Center = centre });
        if (step > 0) Match.Agenda.In(PresentAfter, "a present plane", () => presents.Send(centre));
        var length = Info.PosionDelay[step] + Info.PosionDuration[step];
        if (step + 1 < Info.PosionRadius.Count) Match.Agenda.In(length, "the next circle", () => Close(step + 1));
    }

    /// <summary>Any place so near to the middle of the circle, or the middle itself when chance finds none.</summary>
    Vector3 PlaceInCircle(float near)
    {
        for (var tries = 0; tries < 50; tries++)
        {
            var place = Match.Paths.AnyPlace();
            if (Vector3.Distance(place, Island.Center) <= near) return place;
        }
        return Island.Center;
    }

    public override void Step()
    {
        var (radius, centre, _) = Island.Circle();
        fog.Lie(centre, radius);
        if (Match.Agenda.Now >= nextSting) Sting(centre, radius);
        Judge();
    }

    /// <summary>Each circle hurts one point more than the last, and the first one more than any other fog.</summary>
    void Sting(Vector3 centre, float radius)
    {
        nextSting = Match.Agenda.Now + 1000;
        foreach (var toy in Toys.Where(toy => toy.Health > 0 && !IsAway(toy) && !Fog.IsClear(toy.Pos, centre, radius)).ToList())
            Match.Hits.Hurt(toy, null, Island.Step + 1, DamageType.Poison);
    }

    // ---- who is out

    public override float? ReturnsAfter(CharacterEntity toy) => null;

    /// <summary>Whom somebody could bring back.</summary>
    CharacterEntity? Fallen(CharacterEntity toy)
    {
        if (toy.Health <= 0 || PartnerOf(toy) is not { Health: <= 0 } partner) return null;
        return repaired.Contains(partner) ? null : partner;
    }

    public override bool IsOfUse(OperateSkillEntity device, CharacterEntity toy) =>
        device.Info.ClassId == Info.ReliveOperateEntity && Fallen(toy) != null;

    public override void Operated(CharacterEntity toy, OperateSkillEntity device)
    {
        if (Fallen(toy) is not { } partner) return;
        repaired.Add(partner);
        Match.KnockOuts.Return(partner, Match.Movement.Apart(partner, device.Pos + Vector3.UnitX), toy.Rot);
    }

    /// <summary>A pair that is down is out, and may leave; the others play on.</summary>
    void Judge()
    {
        var sides = Toys.Select(toy => toy.Faction).Distinct().ToList();
        foreach (var side in sides.Except(beaten).Where(IsDown).ToList())
        {
            // One pair wins, and be it that all lie there.
            if (beaten.Count + 1 >= sides.Count) break;
            beaten.Add(side);
            foreach (var player in Match.Seats.People.Where(player => player.Seat.Faction == side).ToList())
                Match.Finish(player, new(IsWon: false, WinSide: -1, Best: [], PlaceOf(player)));
        }
        var left = sides.Except(beaten).ToList();
        if (left.Count == 1) Match.Complete(left[0]);

        bool IsDown(int side) => ToysOf(side).All(toy => toy.Health <= 0);
    }

    /// <summary>The last pair.</summary>
    public override List<int> Best() => [.. Toys.Where(toy => !beaten.Contains(toy.Faction)).Select(toy => toy.Id)];

    public override int PlaceOf(MatchPlayer player)
    {
        // The first who fell are last.
        var fell = beaten.IndexOf(player.Seat.Faction);
        return fell < 0 ? 0 : Sides - 1 - fell;
    }

    // ---- robots

    /// <summary>At first all look for weapons; the closer the circle, the farther they look for enemies.</summary>
    public override float Sight => 1.5f + Island.Step;

    public override bool Stays(CharacterEntity toy) => Match.Things.Devices.IsBusy(toy) && !Foes(toy).Any();

    public override Wish? Wish(CharacterEntity toy)
    {
        if (IsAway(toy)) return new Wish(toy.Pos);
        if (fog.Flees(toy, Island.Center, NextRadius - Margin))
        {
            var (radius, centre, _) = Island.Circle();
            var isInFog = !Fog.IsClear(toy.Pos, centre, radius);
            return new Wish(Island.Center, Near: MathF.Max(1, NextRadius / 2), IsUrgent: isInFog);
        }
        if (Fallen(toy) != null)
        {
            var bench = benches.Where(bench => !Shuns(bench.Pos)).NearestTo(toy);
            if (bench != null) return new Wish(bench, 0.6f);
        }
        if (presents.For(toy) is { } present) return present;
        if (toy.Weapon < 1 || PartnerOf(toy) is not { Health: > 0 } partner) return null;
        return Follows(toy, partner) && !Shuns(partner.Pos) ? new Wish(partner, 2) : null;
    }

    /// <summary>One of a pair goes ahead, a person or whoever was here first. Else both would run to and fro.</summary>
    bool Follows(CharacterEntity toy, CharacterEntity partner)
    {
        var isFirst = Match.Seats.Of(partner) is { Mind: not null } && toy.Id < partner.Id;
        var way = partner.DistanceTo(toy);
        if (way > Apart && !isFirst) following.Add(toy);
        else if (way < Together) following.Remove(toy);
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
