using System.Numerics;

namespace Engine;

/// <summary>Hears who comes into a trigger of its object, or touches its solid shape.</summary>
public interface IContact
{
    void TouchBegun(Collider own, Collider other, Vector3 point) { }
    void TouchEnded(Collider own, Collider other) { }
}

/// <summary>Marks an object that moves: its colliders are compared with all others. Things that both stand never touch anew.</summary>
public sealed class Mover : Component
{
    internal static readonly List<Mover> Live = [];

    protected internal override void WhenEnabled() => Live.Add(this);
    protected internal override void WhenDisabled() => Live.Remove(this);
}

/// <summary>Finds out once a frame which shapes have met and parted.</summary>
static class Contacts
{
    static HashSet<(Collider, Collider)> touching = [], now = [];

    public static void Find()
    {
        if (Mover.Live.Count == 0 && touching.Count == 0) return;
        now.Clear();
        foreach (var mover in Mover.Live.ToArray())
            foreach (var own in mover.Obj.GetAllBelow<Collider>())
                foreach (var other in Collider.Live.ToArray())
                    if (other != own && !IsWithin(other.Obj, mover.Obj) && !now.Contains((other, own)) && Meeting(own, other) is { } point)
                    {
                        now.Add((own, other));
                        if (touching.Contains((own, other)) || touching.Contains((other, own))) continue;
                        Tell(own, other, (h, a, b) => h.TouchBegun(a, b, point));
                    }
        foreach (var (a, b) in touching)
            if (!now.Contains((a, b)) && !now.Contains((b, a)) && a.IsAlive() && b.IsAlive())
                Tell(a, b, (h, x, y) => h.TouchEnded(x, y));
        (touching, now) = (now, touching);
    }

    public static void Forget(Collider collider) => touching.RemoveWhere(pair => pair.Item1 == collider || pair.Item2 == collider);

    static Vector3? Meeting(Collider a, Collider b)
    {
        var (boxA, boxB) = (a.WorldBounds, b.WorldBounds);
        if (Vector3.Max(boxA.Min, boxB.Min) is var low && Vector3.Min(boxA.Max, boxB.Max) is var high && (low.X > high.X || low.Y > high.Y || low.Z > high.Z)) return null;
        // From the middle of what both boxes share, the shapes are asked for their nearest points until these meet.
        var point = (low + high) / 2;
        for (var i = 0; i < 8; i++)
        {
            var onA = a.Nearest(point);
            point = b.Nearest(onA);
            if ((point - onA).LengthSquared() < 1e-5f) return point;
        }
        return null;
    }

    static void Tell(Collider a, Collider b, Action<IContact, Collider, Collider> tell)
    {
        foreach (var (own, other) in new[] { (a, b), (b, a) })
            for (var obj = own.Obj; obj != null; obj = obj.Parent)
            {
                if (obj.GetAll<IContact>().ToArray() is not { Length: > 0 } handlers) continue;
                foreach (var handler in handlers)
                    try { tell(handler, own, other); }
                    catch (Exception error) { Life.Report((Component)handler, nameof(IContact), error); }
                break;
            }
    }

    static bool IsWithin(SceneObject? obj, SceneObject tree)
    {
        for (; obj != null; obj = obj.Parent)
            if (obj == tree) return true;
        return false;
    }
}
