namespace Engine;

/// <summary>What a ray has met.</summary>
public readonly record struct RayHit(Collider Collider, System.Numerics.Vector3 Point, System.Numerics.Vector3 Normal, float Distance);

/// <summary>Asks what lies in a line.</summary>
public static class Rays
{
    /// <summary>The nearest solid thing of the given layers within a length.</summary>
    public static RayHit? Cast(Ray ray, float length, LayerMask layers)
    {
        RayHit? best = null;
        foreach (var collider in Collider.Live)
        {
            if (collider.Trigger || !layers.Has(collider.Obj.LayerNumber)) continue;
            if (collider.Hit(ray, out var normal) is not { } distance || distance > length || distance >= best?.Distance) continue;
            best = new(collider, ray.At(distance), normal, distance);
        }
        return best;
    }
}
