/*
 * Builds the mechanisms of a match's map and drives them from one place. Begin stocks the map and
 * sets the item spawners' first due times, so it belongs before the first Step, which would
 * otherwise find them due at once. Step then advances the mechanisms in a fixed order.
 */
using Common;

namespace Server;

/// <summary>The active parts of a map: spawn points, rivers, stores, devices, vehicles and the like.</summary>
sealed class MapMechanics(Match match)
{
    readonly List<ItemSpawner> itemSpawners = [.. match.Game.Info.SpawnList.Select(info => new ItemSpawner(match, info))];
    readonly List<WeaponSpawner> weaponSpawners =
        [.. match.Game.GetEntities<WeaponSpawnEntity>().Select((point, number) => new WeaponSpawner(match, point, number))];

    public Currents Currents { get; } = new(match);
    public Stores Stores { get; } = new(match);
    public Devices Devices { get; } = new(match);
    public SweepRobots SweepRobots { get; } = new(match);
    public Trains Trains { get; } = new(match);
    public Balls Balls { get; } = new(match);
    /// <summary>
    /// Has no part in Step: Trigger starts its work, and the match's scheduler brings the fixture
    /// back.
    /// </summary>
    public FixtureSkills FixtureSkills { get; } = new(match);
    public Portals Portals { get; } = new(match);

    /// <summary>Spawns the first items and weapons.</summary>
    public void Begin()
    {
        foreach (var spawner in itemSpawners) spawner.Begin();
        foreach (var spawner in weaponSpawners) spawner.Spawn();
    }

    public void Step()
    {
        foreach (var spawner in itemSpawners) spawner.Step();
        foreach (var spawner in weaponSpawners) spawner.Step();
        Currents.Step();
        Stores.Step();
        Devices.Step();
        SweepRobots.Step();
        Trains.Step();
        Balls.Step();
        Portals.Step();
    }
}
