using System.Numerics;

namespace Engine;

/// <summary>The ground that agents walk on, parted into numbered areas of which some may be closed. The game provides it.</summary>
public interface IWalkable
{
    /// <summary>Where an agent comes to that wants to go a way: along walls, not through them.</summary>
    Vector3 Move(NavAgent agent, Vector3 way);

    /// <summary>The nearest place that can be stood on, however far away.</summary>
    Vector3 FindNearestWalkable(Vector3 to, uint areas);

    bool IsWalkable(Vector3 place, uint areas);

    /// <summary>How far one can look or walk straight on; none when nothing is in the way within the length.</summary>
    float? Raycast(Vector3 from, Vector3 direction, float length, uint areas);
}

public static class Navigation
{
    /// <summary>The ground of the present scene; none where agents go where they like.</summary>
    public static IWalkable? Ground { get; set; }
}

/// <summary>Walks on the ground and never leaves it. It finds no ways; it only keeps to what is open.</summary>
public sealed class NavAgent : Component
{
    public float Radius = 0.3f, Height = 1.3f;

    /// <summary>The areas that are open to this agent, one bit each.</summary>
    public uint Areas = uint.MaxValue;

    public bool IsOnGround => Navigation.Ground?.IsWalkable(Obj.Position, Areas) ?? true;

    /// <summary>Goes a way, as far as the ground allows.</summary>
    public void Move(Vector3 way)
    {
        if (!this.IsEnabledInTree()) return;
        Obj.Position = Navigation.Ground?.Move(this, way) ?? Obj.Position + way;
    }

    /// <summary>The nearest place that the agent can stand on.</summary>
    public Vector3 Nearest(Vector3 to) => Navigation.Ground?.FindNearestWalkable(to, Areas) ?? to;
}

/// <summary>Moves an upright body through solid things: it slides along them and stands on the floor.</summary>
public sealed class CharacterController : Component
{
    public float Radius = 0.3f, Height = 1.3f;

    /// <summary>The layers that are solid to it.</summary>
    public LayerMask Solid = LayerMask.All;

    /// <summary>How high above the world's floor, which lies at 0, something is still standing.</summary>
    public float FloorHeight;

    public bool IsOnFloor { get; private set; }

    public void Move(Vector3 way)
    {
        if (!this.IsEnabledInTree()) return;
        var at = Obj.Position;
        // Short steps, so that nothing thin is jumped over.
        var steps = Math.Clamp((int)MathF.Ceiling(way.Length() / (Radius * 0.8f)), 1, 32);
        for (var i = 0; i < steps; i++)
        {
            at += way / steps;
            for (var push = 0; push < 3; push++)
                if (!PushOut(ref at)) break;
        }
        IsOnFloor = at.Y <= FloorHeight + 0.001f;
        if (IsOnFloor) at.Y = FloorHeight;
        Obj.Position = at;
    }

    bool PushOut(ref Vector3 at)
    {
        var pushed = false;
        foreach (var collider in Collider.Live)
        {
            if (collider.Trigger || !Solid.Has(collider.Obj.LayerNumber) || collider.Obj.IsWithin(Obj)) continue;
            var centre = collider.WorldBounds.Centre;
            var lowest = at.Y + Radius;
            var core = at with { Y = Math.Clamp(centre.Y, lowest, MathF.Max(at.Y + Height - Radius, lowest)) };
            var nearest = collider.ClosestPoint(core);
            var away = core - nearest;
            var distance = away.Length();
            if (distance >= Radius) continue;
            if (distance < 1e-5f)
            {
                // Its middle lies within the thing.
                distance = 0;
                away = core - centre;
            }
            away.Y = 0;
            if (away.LengthSquared() < 1e-10f) away = Vector3.UnitX;
            at += Vector3.Normalize(away) * (Radius - distance + 0.0005f);
            pushed = true;
        }
        return pushed;
    }
}
