using System.Numerics;

namespace Common;

/// <summary>The world that displays a match, as the shared game model sees it. Clients have one, servers don't.</summary>
public interface IWorld
{
    /// <summary>Entity ids of all objects in the world.</summary>
    IEnumerable<int> ObjectIds { get; }

    IWorldObject? GetObject(int entityId);

    /// <summary>
    /// Creates the object of an entity at the entity's position, links the two and starts the object. Returns null if the entity's class
    /// has no template.
    /// </summary>
    IWorldObject? InstantiateGameObject(GameEntity entity);

    /// <summary>Removes an object, either immediately or after the time that it needs to disappear.</summary>
    void DestroyGameObject(int entityId, bool immediate);

    /// <summary>Loads the resources of a character class, so that its object can appear without a stall.</summary>
    void LoadCharacter(int classId);

    /// <summary>The local player's character; null while they only watch.</summary>
    CharacterEntity? MainCharacterEntity { get; }

    /// <summary>The character that the local player watches; null while they play themselves.</summary>
    CharacterEntity? MainObserveCharacterEntity { get; }

    /// <summary>The local player's side.</summary>
    int Faction { get; }

    /// <summary>
    /// Returns the object for a terrain cell. An existing object that outlives its cell, such as grass, is reused; otherwise a new one is
    /// created. Returns null if the class has no template.
    /// </summary>
    ITerrainObject? InstantiateGridTerrainObject(int grid, int classId);

    /// <summary>Removes the object of a terrain cell, unless it outlives its cell.</summary>
    void DestroyGridTerrainObject(int grid);

    /// <summary>Stores the result for the result screens and credits the local player's awards.</summary>
    void GameComplete(GameResult result);
}

/// <summary>The object that displays a terrain cell.</summary>
public interface ITerrainObject
{
    void SetPosition(Vector3 position);
}

/// <summary>The displayed state of the grass on a cell.</summary>
public enum GridGrassState { Grass, Fire, Ash }
