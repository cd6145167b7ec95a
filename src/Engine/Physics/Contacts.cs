using System.Numerics;

namespace Engine;

/// <summary>
/// Receives contacts of the colliders on its object and its descendants, unless there is a listener nearer to the collider.
/// </summary>
public interface IContactListener
{
    void TouchBegun(Collider own, Collider other, Vector3 point) { }
    void TouchEnded(Collider own, Collider other) { }
}

/// <summary>
/// Marks an object that moves. Its colliders are tested against all others. Contacts between two unmarked objects aren't detected.
/// </summary>
public sealed class DynamicBody : Component
{
    internal static readonly List<DynamicBody> All = [];

    protected internal override void WhenEnabled() => All.Add(this);
    protected internal override void WhenDisabled() => All.Remove(this);
}

/// <summary>Determines once per frame which colliders have started or stopped touching.</summary>
static class Contacts
{
    static HashSet<(Collider, Collider)> touchingPairs = [], currentPairs = [];

    public static void Update()
    {
        if (DynamicBody.All.Count == 0 && touchingPairs.Count == 0) return;
        currentPairs.Clear();
        foreach (var mover in DynamicBody.All.ToArray())
            foreach (var own in mover.Obj.FindAllInChildren<Collider>())
                foreach (var other in Collider.All.ToArray())
                {
                    if (other == own || other.Obj.IsWithin(mover.Obj) || ContainsPair(currentPairs, own, other)) continue;
                    if (FindContactPoint(own, other) is not { } point) continue;
                    currentPairs.Add((own, other));
                    if (!ContainsPair(touchingPairs, own, other)) Notify(own, other, (h, a, b) => h.TouchBegun(a, b, point));
                }
        foreach (var (a, b) in touchingPairs)
            if (!ContainsPair(currentPairs, a, b) && a.IsAlive() && b.IsAlive()) Notify(a, b, (h, x, y) => h.TouchEnded(x, y));
        (touchingPairs, currentPairs) = (currentPairs, touchingPairs);
    }

    static bool ContainsPair(HashSet<(Collider, Collider)> pairs, Collider a, Collider b) =>
        pairs.Contains((a, b)) || pairs.Contains((b, a));

    public static void Forget(Collider collider) => touchingPairs.RemoveWhere(pair => pair.Item1 == collider || pair.Item2 == collider);

    static Vector3? FindContactPoint(Collider a, Collider b)
    {
        var (boxA, boxB) = (a.WorldBounds, b.WorldBounds);
        var (low, high) = (Vector3.Max(boxA.Min, boxB.Min), Vector3.Min(boxA.Max, boxB.Max));
        if (low.X > high.X || low.Y > high.Y || low.Z > high.Z) return null;
        // Start at the centre of the boxes' intersection and move to the nearest point of each shape in turn, until these points meet.
        var point = (low + high) / 2;
        for (var i = 0; i < 8; i++)
        {
            var onA = a.ClosestPoint(point);
            point = b.ClosestPoint(onA);
            if ((point - onA).LengthSquared() < 1e-5f) return point;
        }
        return null;
    }

    static void Notify(Collider a, Collider b, Action<IContactListener, Collider, Collider> callback)
    {
        foreach (var (own, other) in new[] { (a, b), (b, a) })
            for (var obj = own.Obj; obj != null; obj = obj.Parent)
            {
                var handlers = obj.GetAll<IContactListener>().ToArray();
                if (handlers.Length == 0) continue;
                foreach (var handler in handlers)
                    try { callback(handler, own, other); }
                    catch (Exception error) { ComponentLifecycle.LogFailure((Component)handler, nameof(IContactListener), error); }
                break;
            }
    }
}
