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

/// <summary>
/// The object in the world that displays an entity. Methods that only apply to some kinds of objects do nothing for the others.
/// </summary>
public interface IWorldObject
{
    int ClassId { get; }
    GameEntity? Entity { get; set; }

    /// <summary>The displayed position. The local player's character is ahead of its last known position on the server.</summary>
    Vector3 Position { get; }

    void DoStart();

    /// <summary>Moves the object immediately, without a walking animation.</summary>
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);

    /// <summary>Replaces the object's action handler: ends the running actions and starts the actions of the new handler.</summary>
    void RefreshActions(ActionHandler? handler);

    /// <summary>Starts an action and ends the running actions that it excludes.</summary>
    void DoAction(ActionEntity action);

    /// <summary>Updates a character's appearance, such as its size, to the state of its entity.</summary>
    void DoApply();

    /// <summary>
    /// Shows, fades or hides a character and the weapon in its hand, depending on the grass around it. This also affects weapons that it
    /// equips later; a weapon that it puts away looks normal again. A skill may show its weapon in spite of the grass.
    /// </summary>
    void SetGrassState(GrassState state);

    /// <summary>Sets the size of a weapon.</summary>
    void SetScale(float scale);

    /// <summary>Attaches an accessory to the character that wears it.</summary>
    void DoWear(IWorldObject? character);

    /// <summary>Displays the current goods of a store.</summary>
    void ShowGoods();

    /// <summary>Sets the object that cast a running skill.</summary>
    void SetSource(IWorldObject? source);
}

/// <summary>The object that displays a terrain cell.</summary>
public interface ITerrainObject
{
    void SetPosition(Vector3 position);
}

/// <summary>Grass on a terrain cell. The same object displays the cell while the grass grows, burns, is ash and grows back.</summary>
public interface IGrassObject : ITerrainObject
{
    GridGrassState State { get; }

    /// <summary>Makes the grass transparent.</summary>
    void Fade();

    /// <summary>Makes the grass opaque again.</summary>
    void Show();

    void Fire();

    /// <summary>Lets the grass grow back after a delay.</summary>
    void Grow();
    void GrowImmediately();
}

/// <summary>The displayed state of the grass on a cell.</summary>
public enum GridGrassState { Grass, Fire, Ash }
