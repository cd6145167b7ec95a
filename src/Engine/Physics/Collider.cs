using System.Numerics;

namespace Engine;

/// <summary>The shape of an object for rays and contacts. It is solid unless <see cref="Trigger"/> is set.</summary>
public abstract class Collider : Component
{
    static readonly List<Collider> enabledColliders = [];

    /// <summary>Centre of the shape in the object's local space.</summary>
    public Vector3 Centre;

    /// <summary>Whether other objects pass through the shape and only the contact is reported.</summary>
    public bool Trigger;

    internal static List<Collider> All => enabledColliders;

    public abstract Bounds WorldBounds { get; }

    protected internal override void WhenEnabled() => enabledColliders.Add(this);

    protected internal override void WhenDisabled()
    {
        enabledColliders.Remove(this);
        Contacts.Forget(this);
    }

    /// <summary>Returns the distance at which a ray enters the shape, or null. A ray that starts inside doesn't hit.</summary>
    internal abstract float? Hit(in Ray ray, out Vector3 normal);

    /// <summary>Returns the point of the shape that is nearest to another point.</summary>
    internal abstract Vector3 ClosestPoint(Vector3 point);
}
