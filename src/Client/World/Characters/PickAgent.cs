using System.Numerics;
using Engine;

namespace Client;

/// <summary>Knows what the own character could put into its bag, and which of it lies nearest.</summary>
public sealed class PickAgent : Component
{
    readonly List<MyGameObject?> myPickableList = [];

    public event Action? OnPickableUpdate;

    public MyCharacter myCharacter { get; set; }
    public MyGameObject? myPickableObj { get; private set; }

    public void AddPickable(int id) => myPickableList.Add(GameObjectManager.Instance?.GetObject(id));
    public void RemovePickable(int id) => myPickableList.Remove(GameObjectManager.Instance?.GetObject(id));

    public MyGameObject? FindNearEntity()
    {
        MyGameObject? nearest = null;
        var best = float.MaxValue;
        var place = Obj.Position;
        foreach (var obj in myPickableList)
        {
            if (!obj.IsAlive()) continue;
            var distance = Vector3.DistanceSquared(place, obj.Obj.Position);
            if (distance < best) (nearest, best) = (obj, distance);
        }
        return nearest;
    }

    protected override void EachFrame()
    {
        var nearest = FindNearEntity();
        if (nearest == myPickableObj) return;
        myPickableObj = nearest;
        OnPickableUpdate?.Invoke();
    }
}
