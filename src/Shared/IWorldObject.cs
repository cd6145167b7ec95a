using System.Numerics;

namespace Common;

/// <summary>
/// The object in the world that displays an entity. Methods that only apply to some kinds of objects do nothing for the others.
/// </summary>
public interface IWorldObject
{
    int ClassId { get; }
    GameEntity? Entity { get; set; }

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
