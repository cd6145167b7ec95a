using System.Numerics;

namespace Engine;

/// <summary>Moves an upright body between solid colliders. It slides along them and stands on the floor.</summary>
public sealed class CharacterController : Component
{
    public float Radius = 0.3f, Height = 1.3f;

    /// <summary>The layers that block the body.</summary>
    public LayerMask Solid = LayerMask.All;

    /// <summary>Height of the object's origin above the world's floor, which is at 0, when the body stands on it.</summary>
    public float FloorHeight;

    public bool IsOnFloor { get; private set; }

    public void Move(Vector3 offset)
    {
        if (!this.IsEnabledInTree()) return;
        var position = Obj.Position;
        // Short steps keep the body from passing through thin colliders.
        var steps = Math.Clamp((int)MathF.Ceiling(offset.Length() / (Radius * 0.8f)), 1, 32);
        for (var i = 0; i < steps; i++)
        {
            position += offset / steps;
            for (var push = 0; push < 3; push++)
                if (!PushOut(ref position)) break;
        }
        IsOnFloor = position.Y <= FloorHeight + 0.001f;
        if (IsOnFloor) position.Y = FloorHeight;
        Obj.Position = position;
    }

    bool PushOut(ref Vector3 position)
    {
        var pushed = false;
        foreach (var collider in Collider.All)
        {
            if (collider.Trigger || !Solid.Has(collider.Obj.LayerNumber) || collider.Obj.IsWithin(Obj)) continue;
            var centre = collider.WorldBounds.Centre;
            var lowest = position.Y + Radius;
            var axisPoint = position with { Y = Math.Clamp(centre.Y, lowest, MathF.Max(position.Y + Height - Radius, lowest)) };
            var nearest = collider.ClosestPoint(axisPoint);
            var away = axisPoint - nearest;
            var distance = away.Length();
            if (distance >= Radius) continue;
            if (distance < 1e-5f)
            {
                // The body's axis is inside the collider, so push the body away from the collider's centre.
                distance = 0;
                away = axisPoint - centre;
            }
            away.Y = 0;
            if (away.LengthSquared() < 1e-10f) away = Vector3.UnitX;
            position += Vector3.Normalize(away) * (Radius - distance + 0.0005f);
            pushed = true;
        }
        return pushed;
    }
}
