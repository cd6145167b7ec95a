using Common;

namespace Server;

/// <summary>The parts of a map that are more than walls and floor: spawn points, rivers, stores, devices, vehicles and the like.</summary>
sealed class MapMechanics(Match match)
{
    readonly List<ItemSpawner> items = [.. match.Game.Info.SpawnList.Select(info => new ItemSpawner(match, info))];
    readonly List<WeaponSpawner> weapons =
        [.. match.Game.GetEntities<WeaponSpawnEntity>().Select((point, number) => new WeaponSpawner(match, point, number))];

    public Currents Currents { get; } = new(match);
    public Stores Stores { get; } = new(match);
    public Devices Devices { get; } = new(match);
    public SweepRobots SweepRobots { get; } = new(match);
    public Trains Trains { get; } = new(match);
    public Balls Balls { get; } = new(match);
    public FixtureSkills FixtureSkills { get; } = new(match);
    public Portals Portals { get; } = new(match);

    /// <summary>Spawns what is there from the beginning.</summary>
    public void Begin()
    {
        foreach (var spawner in items) spawner.Begin();
        foreach (var spawner in weapons) spawner.Spawn();
    }

    public void Step()
    {
        foreach (var spawner in items) spawner.Step();
        foreach (var spawner in weapons) spawner.Step();
        Currents.Step();
        Stores.Step();
        Devices.Step();
        SweepRobots.Step();
        Trains.Step();
        Balls.Step();
        Portals.Step();
    }
}
