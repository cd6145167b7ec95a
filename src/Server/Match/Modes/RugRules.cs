using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Pairs jump from a paper plane onto an island while fog closes in. A toy that is knocked out can be brought back once by its partner, at
/// a bench. The last pair wins.
/// </summary>
sealed class RugRules(Match match) : ModeRules(match)
{
    /// <summary>Fraction of the flight after which players who haven't jumped fall out of the plane.</summary>
    const float LastJumpFraction = 0.87f;

    /// <summary>How many seconds after a human player their robot partner jumps.</summary>
    const float PartnerJumpDelaySeconds = 0.4f;

    const float StartFollowingDistance = 7, StopFollowingDistance = 3;

    /// <summary>Seconds from the start of a new circle until a plane sets off to drop a present there.</summary>
    const float PresentDelaySeconds = 4;

    readonly SupplyDrops supplyDrops = new(match);
    readonly Fog fog = new(match, ((GameInfoVudur)match.Game.Info).PosionStatus);
    readonly HashSet<CharacterEntity> revivedToys = [], followingToys = [];

    /// <summary>In the order of elimination.</summary>
    readonly List<int> eliminatedSides = [];

    List<OperateSkillEntity> benches = [];
    long nextFogDamageTime;

    GameVudur IslandGame => (GameVudur)Game;
    GameInfoVudur Info => IslandGame.InfoVudur;

    CharacterEntity? FindPartner(CharacterEntity toy) => GetToys(toy.Faction).FirstOrDefault(other => other != toy);

    /// <summary>Whether a robot controls the toy at the moment, even if it only stands in for an absent player.</summary>
    bool IsRobot(CharacterEntity toy) => Match.Seats.FindPlayer(toy) is { IsRobot: true };

    // ---- the plane

    public override AwardFormulas Formulas => AwardFormulas.Rug;

    public override void Begin()
    {
        benches = [.. Game.GetEntities<OperateSkillEntity>().Where(bench => bench.Info.ClassId == Info.ReliveOperateEntity)];
        TakeOff();
        StartFogStage(0);
    }

    void TakeOff()
    {
        if (SupplyDrops.CreatePlane(Match, Info.PlaneClassId) is not { } plane) return;
        var info = plane.PlaneInfo;
        plane.CharacterList = [.. Toys.Select(toy => toy.Id)];
        Match.Add(plane);
        var flightSeconds = info.Radius * 2 / info.Speed;
        foreach (var toy in Toys.ToList())
        {
            Match.Movement.Halt(toy);
            Match.Actions.Start(toy, new RidePlaneActionEntity { PlaneId = plane.Id });
            // Human players choose when to jump, and their partner follows them. Two robots jump together.
            var robotFraction = 0.2f + 0.6f * ((toy.Faction * 5 + 3) % 8 / 8f);
            Match.Scheduler.After(flightSeconds * robotFraction, "jump of a robot", () =>
            {
                if (IsRobot(toy) && (FindPartner(toy) is not { } partner || IsRobot(partner))) Jump(toy);
            });
            Match.Scheduler.After(flightSeconds * LastJumpFraction, "jump from the plane", () => Jump(toy));
        }
        Match.Scheduler.After(flightSeconds, "removal of the plane", () => Match.Remove(plane));
    }

    /// <summary>Lets a toy jump out of the plane at its current position.</summary>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int Jump(CharacterEntity toy)
    {
        if (toy.ActionHandler!.Find<RidePlaneActionEntity>() is not { } ride) return ErrCode.CHARACTER_NOT_IN_PLANE;
        if (Game.GetEntity(ride.PlaneId) is not PlaneEntity plane) return ErrCode.CHARACTER_NOT_IN_PLANE;

        var seconds = Match.Scheduler.SecondsSince(plane.StartTime);
        var planePos = plane.StartPos + Space.NormalizeOrZero(plane.EndPos - plane.StartPos) * plane.PlaneInfo.Speed * seconds;
        plane.CharacterList.Remove(toy.Id);
        Match.Actions.Stop(toy, ride);
        Match.Movement.Teleport(toy, Match.Movement.FindFreePos(toy, FindLandingPosition(planePos)));
        if (plane.PlaneInfo.DropAction > 0) Match.Statuses.Start(plane.PlaneInfo.DropAction, toy, null);
        if (FindPartner(toy) is { } partner) JumpSoon(partner);
        return 0;
    }

    /// <summary>Lets a robot jump after its partner. If a human player controls the toy, waits in case they leave.</summary>
    void JumpSoon(CharacterEntity toy) => Match.Scheduler.After(PartnerJumpDelaySeconds, "jump of a partner", () =>
    {
        if (IsRobot(toy)) Jump(toy);
        else if (toy.ActionHandler!.Find<RidePlaneActionEntity>() != null) JumpSoon(toy);
    });

    /// <summary>Returns a position on land near a point. It is random, so that partners don't land on each other.</summary>
    Vector3 FindLandingPosition(Vector3 pos)
    {
        for (var distance = 0.5f; distance < 20; distance += 0.2f)
        {
            var candidate = pos + Space.ToDirection(Space.Rotation(0, Host.Current.Random.Next(360), 0)) * distance;
            if (Match.PathFinder.IsSafe(candidate)) return candidate;
        }
        return Match.Movement.Ground.FindNearestWalkable(pos, Game.NavMask);
    }

    public override bool IsOutOfReach(CharacterEntity toy) =>
        toy.IsRunning(MyActionType.AppearAnimation) || toy.IsRunning(MyActionType.OnSky);

    // ---- the fog

    /// <summary>Starts a stage of the fog. After a while, the circle shrinks to a smaller one inside it.</summary>
    void StartFogStage(int step)
    {
        if (Game.End) return;
        var previousRadius = step == 0 ? Info.PosionInitialRaidus : Info.PosionRadius[step - 1];
        var centre = FindPositionInCircle(previousRadius - Info.PosionRadius[step]);
        IslandGame.SetStep(step, Match.Scheduler.Now, centre);
        Match.Broadcast(MsgType.GAME_VUDUR_STEP, new VudurStepMsg { Step = step, StepTime = Match.Scheduler.Now, Center = centre });
        if (step > 0) Match.Scheduler.After(PresentDelaySeconds, "supply drop", () => supplyDrops.Send(centre));
        var duration = Info.PosionDelay[step] + Info.PosionDuration[step];
        if (step + 1 < Info.PosionRadius.Count) Match.Scheduler.After(duration, "start of a fog stage", () => StartFogStage(step + 1));
    }

    /// <summary>Returns a random position within a distance from the middle of the circle, or the middle itself if none is found.</summary>
    Vector3 FindPositionInCircle(float maxDistance)
    {
        for (var tries = 0; tries < 50; tries++)
        {
            var pos = Match.PathFinder.GetRandomPos();
            if (Vector3.Distance(pos, IslandGame.Center) <= maxDistance) return pos;
        }
        return IslandGame.Center;
    }

    public override void Step()
    {
        var (radius, centre, _) = IslandGame.GetSafeZone();
        fog.Apply(centre, radius);
        if (Match.Scheduler.Now >= nextFogDamageTime) ApplyFogDamage(centre, radius);
        EliminatePairs();
    }

    /// <summary>
    /// Damages toys in the fog once a second, by one point more in each stage. This is in addition to the fog's status, so even the first
    /// stage hurts more than the fog of other modes.
    /// </summary>
    void ApplyFogDamage(Vector3 centre, float radius)
    {
        nextFogDamageTime = Match.Scheduler.Now + 1000;
        foreach (var toy in Toys.Where(toy => toy.Health > 0 && !IsOutOfReach(toy) && !Space.IsInCircle(toy.Pos, centre, radius)).ToList())
            Match.Damage.ApplyDamage(toy, null, IslandGame.Step + 1, DamageType.Poison);
    }

    // ---- elimination

    public override float? GetRespawnSeconds(CharacterEntity toy) => null;

    /// <summary>Returns the partner that a toy could bring back, or null.</summary>
    CharacterEntity? FindRevivablePartner(CharacterEntity toy)
    {
        if (toy.Health <= 0 || FindPartner(toy) is not { Health: <= 0 } partner) return null;
        return revivedToys.Contains(partner) ? null : partner;
    }

    public override bool IsDeviceUseful(OperateSkillEntity device, CharacterEntity toy) =>
        device.Info.ClassId == Info.ReliveOperateEntity && FindRevivablePartner(toy) != null;

    public override void OnDeviceUsed(CharacterEntity toy, OperateSkillEntity device)
    {
        if (FindRevivablePartner(toy) is not { } partner) return;
        revivedToys.Add(partner);
        Match.Knockouts.Respawn(partner, Match.Movement.FindFreePos(partner, device.Pos + Vector3.UnitX), toy.Rot);
    }

    /// <summary>
    /// Eliminates pairs whose toys are both knocked out. They may leave while the others play on. If several pairs fall together, as in the
    /// fog, those with more people get the better places.
    /// </summary>
    void EliminatePairs()
    {
        var sides = Toys.Select(toy => toy.Faction).Distinct().ToList();
        foreach (var side in sides.Except(eliminatedSides).Where(IsDown).OrderBy(CountPeople).ToList())
        {
            // One pair always wins, even if everybody is knocked out.
            if (eliminatedSides.Count + 1 >= sides.Count) break;
            eliminatedSides.Add(side);
            foreach (var player in Match.Seats.People.Where(player => player.Info.Faction == side).ToList())
                Match.Finish(player, new(IsWon: false, WinSide: -1, BestToyIds: [], GetPlacement(player)));
        }
        var remaining = sides.Except(eliminatedSides).ToList();
        if (remaining.Count == 1) Match.Complete(remaining[0]);

        bool IsDown(int side) => GetToys(side).All(toy => toy.Health <= 0);
    }

    /// <summary>Returns the members of the last pair.</summary>
    public override List<int> FindBestToys() => [.. Toys.Where(toy => !eliminatedSides.Contains(toy.Faction)).Select(toy => toy.Id)];

    public override int GetPlacement(MatchPlayer player)
    {
        // The pair that was eliminated first gets the last place.
        var eliminationIndex = eliminatedSides.IndexOf(player.Info.Faction);
        return eliminationIndex < 0 ? 0 : PresentSideCount - 1 - eliminationIndex;
    }

    // ---- robots

    /// <summary>Short at first, so that robots look for weapons. It grows with each stage, as the circle shrinks.</summary>
    public override float SightRange => 1.5f + IslandGame.Step;

    public override bool MustStandStill(CharacterEntity toy) => Match.Mechanics.Devices.IsBusy(toy) && !FindEnemies(toy).Any();

    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        if (IsOutOfReach(toy)) return new RobotGoal(toy.Pos);
        if (fog.IsFleeing(toy, IslandGame.Center, NextRadius - GameVudur.FogMargin))
        {
            var (radius, centre, _) = IslandGame.GetSafeZone();
            var isInFog = !Space.IsInCircle(toy.Pos, centre, radius);
            return new RobotGoal(IslandGame.Center, ArrivalDistance: MathF.Max(1, NextRadius / 2), IsUrgent: isInFog);
        }
        if (FindRevivablePartner(toy) != null)
        {
            // Enemies would interrupt the repair, so drive them away first.
            if (FindEnemies(toy).NearestTo(toy) is { } enemy) return new RobotGoal(enemy);
            var bench = benches.Where(bench => !IsAvoided(bench.Pos)).NearestTo(toy);
            if (bench != null) return new RobotGoal(bench, 0.6f);
        }
        if (supplyDrops.FindGoal(toy) is { } present) return present;
        if (toy.Weapon < 1 || FindPartner(toy) is not { Health: > 0 } partner) return null;
        return ShouldFollow(toy, partner) && !IsAvoided(partner.Pos) ? new RobotGoal(partner, 2) : null;
    }

    /// <summary>
    /// Whether a robot should follow its partner. In each pair one toy leads: the human player, or the robot with the lower id. Otherwise
    /// both would run back and forth.
    /// </summary>
    bool ShouldFollow(CharacterEntity toy, CharacterEntity partner)
    {
        var isLeader = IsRobot(partner) && toy.Id < partner.Id;
        var distance = partner.DistanceTo(toy);
        if (distance > StartFollowingDistance && !isLeader) followingToys.Add(toy);
        else if (distance < StopFollowingDistance) followingToys.Remove(toy);
        return followingToys.Contains(toy);
    }

    public override bool IsAvoided(Vector3 pos) => IslandGame.IsThreatenedByFog(pos);

    float NextRadius => Info.PosionRadius[IslandGame.Step];
}
