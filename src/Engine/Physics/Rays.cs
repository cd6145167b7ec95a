namespace Engine;

/// <summary>Result of a ray cast.</summary>
public readonly record struct RayHit(Collider Collider, System.Numerics.Vector3 Point, System.Numerics.Vector3 Normal, float Distance);

/// <summary>Casts rays against solid colliders.</summary>
public static class Rays
{
    /// <summary>Returns the nearest solid collider of the given layers within a distance, or null.</summary>
    public static RayHit? Cast(Ray ray, float length, LayerMask layers)
    {
        RayHit? best = null;
        foreach (var collider in Collider.All)
        {
            if (collider.Trigger || !layers.Has(collider.Obj.LayerNumber)) continue;
            if (collider.Hit(ray, out var normal) is not { } distance || distance > length || distance >= best?.Distance) continue;
            best = new(collider, ray.At(distance), normal, distance);
        }
        return best;
    }
}
