using System.Numerics;
using Common;
using Server;

namespace ServerTests;

/// <summary>The terrain of the floor, and its effects on toys that stand in it.</summary>
public class FloorTests : IDisposable
{
    const int HoleClass = 9;

    readonly TestWorld world = new();
    MatchClient client = null!;
    Server.Match match = null!;
    CharacterEntity toy = null!;

    void StartMatch()
    {
        client = MatchClient.Start(world.NewPlayer("pip").LogIn());
        client.Player.Until(() => client.Game.Started);
        match = world.Matches[0];
        toy = client.ToyIn(match.Game);
        match.Robots.Behaviour = RobotBehaviour.Rest;
        match.Scheduler.Post(() =>
        {
            match.Movement.HaltAll();
            // Edible items hop to nearby toys and make them grow.
            foreach (var item in match.Game.GetEntities<ItemEntity>().ToList()) match.Remove(item);
        });
        world.Run(2);
    }

    public void Dispose() => world.Dispose();

    IEnumerable<Vector3> Cells(GridTerrainType type)
    {
        var floor = match.Game.GridTerrain!;
        return floor.GridTerrainDict.Values.Where(cell => cell.Info.Type == type).Select(cell => floor.Grid2Vector(cell.Grid));
    }

    string Floor => string.Join(' ', match.Terrain.Cells.OrderBy(cell => cell.Key).Select(cell => $"{cell.Key}:{cell.Value}"));

    void Put(Vector3 pos)
    {
        match.Scheduler.Post(() =>
        {
            match.Movement.SetPos(toy, pos);
            match.Broadcast(MsgType.GAME_FIX_POS, new FixPosMsg { EntityId = toy.Id, Pos = pos });
        });
        world.Run(0.2);
    }

    bool IsRunning(MyActionType type) => toy.IsRunning(type);

    [Fact]
    public void Fire_spreads_over_grass_and_oil_and_the_floor_recovers_afterwards()
    {
        StartMatch();
        var before = Floor;
        var (meadow, pool) = (Cells(GridTerrainType.Grass).First(), Cells(GridTerrainType.Oil).First());
        var (grass, oil) = (Cells(GridTerrainType.Grass).Count(), Cells(GridTerrainType.Oil).Count());
        match.Scheduler.Post(() =>
        {
            match.Terrain.Spread(meadow, 0, GridTerrainType.Fire, toy, toBareGround: false);
            match.Terrain.Spread(pool, 0, GridTerrainType.Fire, toy, toBareGround: false);
        });
        world.Run(1.2);
        // Add water and fire to the same pool in turn.
        for (var i = 0; i < 10; i++)
        {
            var kind = i % 2 == 0 ? GridTerrainType.Water : GridTerrainType.Fire;
            match.Scheduler.Post(() => match.Terrain.Spread(pool, 1, kind, toy, toBareGround: true));
            world.Run(0.7);
        }
        Assert.InRange(Cells(GridTerrainType.Grass).Count(), 0, grass - 3);
        Assert.InRange(Cells(GridTerrainType.Oil).Count(), 0, oil - 3);
        world.Run(60);
        Assert.Equal(before, Floor);
        Assert.Equal(Floor, MatchComparison.Cells(client.Game));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Each_terrain_affects_toys_only_while_they_stand_in_it()
    {
        StartMatch();
        var speed = toy.GetSpeed(rush: false);
        Put(Cells(GridTerrainType.Water).First());
        Assert.True(IsRunning(MyActionType.InWater) && toy.GetSpeed(rush: false) < speed);

        var fire = new Vector3(0, 0, 1);
        match.Scheduler.Post(() => match.Terrain.Spread(fire, 0, GridTerrainType.Fire, null, toBareGround: true));
        Put(fire);
        Assert.False(IsRunning(MyActionType.InWater));
        world.Run(1.1);
        Assert.InRange(toy.Health, 1, CharacterEntity.FullHp - 1);

        Put(Cells(GridTerrainType.Oil).First());
        Assert.True(IsRunning(MyActionType.AffectByGridTerrain));
        Put(new(0, 0, -1));
        Assert.False(IsRunning(MyActionType.AffectByGridTerrain));
        Assert.Equal(speed, toy.GetSpeed(rush: false));
    }

    [Fact]
    public void Tall_grass_hides_toys_from_enemies_until_it_burns()
    {
        StartMatch();
        var meadow = Cells(GridTerrainType.Grass).First();
        Put(meadow);
        Assert.True(toy.IsSeenBy(toy.Faction));
        Assert.False(toy.IsSeenBy(1 - toy.Faction));
        match.Scheduler.Post(() => match.Terrain.Spread(meadow, 0, GridTerrainType.Fire, null, toBareGround: false));
        world.Run(0.2);
        Assert.True(toy.IsSeenBy(1 - toy.Faction));
    }

    [Fact]
    public void A_patch_of_grass_only_hides_toys_that_stand_in_it()
    {
        StartMatch();
        var pos = new Vector3(0, 0, 2);
        match.Scheduler.Post(() => match.Add(EntityFactory.Create(match.Game, 745, pos, Quaternion.Identity)!));
        Put(pos);
        Assert.Equal((true, false), (client.Me!.IsSeenBy(toy.Faction), client.Me.IsSeenBy(1 - toy.Faction)));
        Put(pos + new Vector3(3, 0, 0));
        Assert.True(client.Me.IsSeenBy(1 - toy.Faction));
    }

    [Fact]
    public void A_fall_into_a_hole_counts_for_the_last_enemy_who_hit_and_leaves_the_weapon_on_the_rim()
    {
        StartMatch();
        var enemy = match.Game.GetEntities<CharacterEntity>().First(other => other.Faction != toy.Faction);
        var pan = (WeaponEntity)EntityFactory.Create(match.Game, 301, toy.Pos, Quaternion.Identity)!;
        match.Scheduler.Post(() =>
        {
            match.Add(pan);
            match.Holding.Equip(toy, pan);
            match.Damage.ApplyDamage(toy, enemy, 5);
        });
        world.Run(0.2);
        var hole = new Vector3(0, 0, -2);
        match.Game.GridTerrain!.UpdateGrid(match.Game.GridTerrain.Vector2Grid(hole), HoleClass);
        Put(hole + new Vector3(0.4f, 0, 0));
        Assert.False(IsRunning(MyActionType.Fall));
        Put(hole);
        Assert.True(IsRunning(MyActionType.Fall));
        Assert.Equal(0, match.Game.FactionScoreRecorder.GetFactionScore(enemy.Faction));
        world.Run(1);
        Assert.True(IsRunning(MyActionType.Die));
        Assert.InRange(match.Game.FactionScoreRecorder.GetFactionScore(enemy.Faction), 1, 3);
        Assert.False(match.Terrain.IsDeep(pan.Pos));
        world.Run(6);
        Assert.Equal(CharacterEntity.FullHp, toy.Hp);
        Assert.Equal(toy.Hp, client.Me!.Hp);
        Assert.Empty(world.Log);
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(7, false)]
    public void A_machine_is_named_for_a_fall_into_a_hole_only_shortly_after_its_hit(float secondsSinceHit, bool isNamed)
    {
        StartMatch();
        var machine = EntityFactory.Create(match.Game, 906, toy.Pos, Quaternion.Identity);
        match.Scheduler.Post(() => match.Damage.ApplyDamage(toy, machine, 5));
        world.Run(secondsSinceHit);
        var hole = new Vector3(0, 0, -2);
        match.Game.GridTerrain!.UpdateGrid(match.Game.GridTerrain.Vector2Grid(hole), HoleClass);
        Put(hole);
        world.Run(1);
        // Without the machine, the toy is its own attacker.
        Assert.Equal(isNamed ? machine!.Id : toy.Id, toy.ActionHandler!.Find<DieActionEntity>()!.SourceInfo!.Id);
    }

    [Theory]
    [InlineData(110, 0.6f)]
    [InlineData(130, 0.96f)] // a frog
    public void Water_slows_aquatic_toys_down_less(int classId, float fraction)
    {
        StartMatch();
        var other = (CharacterEntity)EntityFactory.Create(match.Game, classId, Cells(GridTerrainType.Water).First(), Quaternion.Identity)!;
        Formula.CALC_PROP(other);
        var speed = other.GetSpeed(rush: false);
        match.Scheduler.Post(() => match.Add(other));
        world.Run(0.2);
        Assert.Equal(fraction, other.GetSpeed(rush: false) / (float)speed, 0.01f);
    }

    [Fact]
    public void Deep_water_hurts_nobody()
    {
        StartMatch();
        Put(Cells(GridTerrainType.WaterDeep).First());
        Assert.True(IsRunning(MyActionType.InDeepWater));
        world.Run(2);
        Assert.Equal(CharacterEntity.FullHp, toy.Hp);
    }

    [Fact]
    public void A_scrubber_leaves_the_floor_wet_until_it_dries()
    {
        const int Scrub = 12110;
        StartMatch();
        var before = Floor;
        Put(new(0, 0, -1));
        match.Scheduler.Post(() => match.Skills.Start(toy, Scrub, Quaternion.Identity));
        world.Run(0.5);
        Assert.IsType<GridTerrainWaterEntity>(match.Terrain.GetCell(new(0, 0, -0.4f)));
        world.Run(30);
        Assert.Equal(before, Floor);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Robots_swim_to_the_shore()
    {
        StartMatch();
        var robot = match.Seats.Players.First(player => player.Character != toy).Character!;
        var deepWater = Cells(GridTerrainType.WaterDeep).Where(pos => match.Movement.Ground.IsWalkable(pos, match.Game.NavMask));
        var pond = deepWater.OrderBy(pos => Vector3.Distance(pos, match.Terrain.FindNearestGround(pos))).Last();
        match.Robots.Behaviour = RobotBehaviour.Fight;
        match.Scheduler.Post(() => match.Movement.SetPos(robot, pond));
        world.Run(0.1);
        Assert.True(match.Terrain.IsDeep(robot.Pos));
        world.Run(5);
        Assert.False(match.Terrain.IsDeep(robot.Pos));
    }

    [Fact]
    public void Robots_go_round_a_fire()
    {
        StartMatch();
        var (from, to) = (new Vector3(-2, 0, -1), new Vector3(3, 0, -1));
        Assert.Single(match.PathFinder.FindPath(from, to));
        match.Scheduler.Post(() => match.Terrain.Spread(new(0, 0, -1), 1, GridTerrainType.Fire, null, toBareGround: true));
        world.Run(0.1);
        Assert.DoesNotContain(match.PathFinder.FindPath(from, to), corner => match.Terrain.GetCell(corner) is GridTerrainFireEntity);
        Assert.True(match.PathFinder.FindPath(from, to).Count > 1);
    }
}
