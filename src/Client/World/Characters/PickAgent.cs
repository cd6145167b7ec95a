/*
 * Searches the list kept by AddPickable and RemovePickable for the nearest living object each
 * frame, and raises the event only when the result changes.
 */
using System.Numerics;
using Engine;

namespace Client;

/// <summary>Tracks the objects that the local player's character can put into its bag, and which of them is nearest.</summary>
public sealed class PickAgent : Component
{
    readonly List<MyGameObject?> myPickableList = [];

    public event Action? OnPickableUpdate;

    public MyCharacter myCharacter;
    public MyGameObject? myPickableObj { get; private set; }

    public void AddPickable(int id) => myPickableList.Add(GameObjectManager.Instance?.GetObject(id));
    /// <summary>
    /// Removes one entry, so an id that was added twice has to be removed twice.
    /// </summary>
    public void RemovePickable(int id) => myPickableList.Remove(GameObjectManager.Instance?.GetObject(id));

    public MyGameObject? FindNearEntity()
    {
        MyGameObject? nearest = null;
        var bestDistance = float.MaxValue;
        var position = Obj.Position;
        foreach (var obj in myPickableList)
        {
            if (!obj.IsAlive()) continue;
            var distance = Vector3.DistanceSquared(position, obj.Obj.Position);
            // Squared distances have the same order as real ones. At equal distance the object
            // added first wins.
            if (distance < bestDistance) (nearest, bestDistance) = (obj, distance);
        }
        return nearest;
    }

    protected override void EachFrame()
    {
        var nearest = FindNearEntity();
        if (nearest == myPickableObj) return;
        // Set before the event, so that listeners read the new object, or null if none is left.
        myPickableObj = nearest;
        OnPickableUpdate?.Invoke();
    }
}
