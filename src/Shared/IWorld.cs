using System.Numerics;

namespace Common;

/// <summary>What the shared model asks of the world that shows it. The client has one, a server has none.</summary>
public interface IWorld
{
    /// <summary>The entity ids of all objects that stand in the world.</summary>
    IEnumerable<int> ObjectIds { get; }

    IWorldObject? GetObject(int entityId);

    /// <summary>Makes the object of an entity where the entity stands, links both and starts it; none without a template.</summary>
    IWorldObject? InstantiateGameObject(GameEntity entity);

    /// <summary>Takes an object out of the world: at once, or after the time that it needs to vanish.</summary>
    void DestroyGameObject(int entityId, bool immediate);

    /// <summary>Loads what a character class needs, so that its object appears without a pause.</summary>
    void LoadCharacter(int classId);

    /// <summary>The local player's own character; none while he only watches.</summary>
    CharacterEntity? MainCharacterEntity { get; }

    /// <summary>The character that the local player watches; none while he plays himself.</summary>
    CharacterEntity? MainObserveCharacterEntity { get; }

    /// <summary>The local player's side.</summary>
    int Faction { get; }

    /// <summary>The object of a terrain cell. One that outlives its cell is given back, else a new one is made.</summary>
    ITerrainObject? InstantiateGridTerrainObject(int grid, int classId);

    /// <summary>Removes the object of a terrain cell, unless it outlives its cell.</summary>
    void DestroyGridTerrainObject(int grid);

    /// <summary>Keeps the result for the result screens and gives the local player his awards.</summary>
    void GameComplete(GameResult result);
}

/// <summary>The object of the world that shows an entity. What only some kinds can do does nothing for the others.</summary>
public interface IWorldObject
{
    int ClassId { get; }
    GameEntity? Entity { get; set; }

    /// <summary>Where it is seen. The own character is ahead of what the server has told of it.</summary>
    Vector3 Position { get; }

    void DoStart();

    /// <summary>Puts the object somewhere else, without a walk.</summary>
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);

    /// <summary>Ends the running actions and starts those of a list, which from then on is the object's own.</summary>
    void RefreshActions(ActionHandler? handler);

    /// <summary>Starts an action beside or in place of the running ones, as the rules of exclusion say.</summary>
    void DoAction(ActionEntity action);

    /// <summary>Lets a character take over what remains of its entity's state.</summary>
    void DoApply();

    /// <summary>
    /// Draws a character and the weapon in his hand as the grass around him demands. A weapon that he takes later follows,
    /// one that he puts away looks as always, and a skill may show its weapon all the same.
    /// </summary>
    void SetGrassState(GrassState state);

    /// <summary>Sets the size of a weapon.</summary>
    void SetScale(float scale);

    /// <summary>Gives an accessory to the character that wears it.</summary>
    void DoWear(IWorldObject? character);

    /// <summary>Shows what a store offers now.</summary>
    void ShowGoods();

    /// <summary>Tells a running skill which object cast it.</summary>
    void SetSource(IWorldObject? source);
}

/// <summary>The object that shows a cell of the terrain.</summary>
public interface ITerrainObject
{
    void SetPosition(Vector3 position);
}

/// <summary>The grass that grows on a cell. One object serves the cell while it grows, burns, is ash and grows back.</summary>
public interface IGrassObject : ITerrainObject
{
    GridGrassState State { get; }

    /// <summary>Makes the grass see-through.</summary>
    void Fade();

    /// <summary>Makes the grass opaque again.</summary>
    void Show();

    void Fire();

    /// <summary>Lets the grass grow back after its time.</summary>
    void Grow();
    void GrowImmediately();
}

/// <summary>What a grass object shows.</summary>
public enum GridGrassState { Grass, Fire, Ash }
