using System.Numerics;
using System.Runtime.InteropServices;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Small helpers of the match world.</summary>
public static partial class Utils
{
    public static float sqrMagnitude2D(Vector3 v) => v.X * v.X + v.Z * v.Z;
    public static float Magnitude2D(Vector3 v) => MathF.Sqrt(sqrMagnitude2D(v));

    /// <summary>The point of the ground below or above a place.</summary>
    public static Vector3 ToGround(Vector3 pos) => pos with { Y = MeManager.MainGame?.Info.GroundHeight ?? 0 };

    /// <summary>The rotation that looks along a direction; none for one too short.</summary>
    public static Quaternion DirToRotation(Vector3 dir, bool ignorePitch)
    {
        if (ignorePitch) dir.Y = 0;
        return Vector3Equal(dir, Vector3.Zero) ? Quaternion.Identity : Space.Look(dir);
    }

    public static bool Vector3Equal(Vector3 a, Vector3 b) =>
        FloatEqual(a.X, b.X, Const.Epsilon) && FloatEqual(a.Y, b.Y, Const.Epsilon) && FloatEqual(a.Z, b.Z, Const.Epsilon);

    public static bool FloatEqual(float f1, float f2, float precision) => MathF.Abs(f1 - f2) < precision;

    // ---- particles

    /// <summary>Lets particles grow with the objects above them.</summary>
    public static void ParticleScalePrepare(SceneObject go)
    {
        foreach (var particles in go.GetAllBelow<Particles>(inactiveToo: true)) particles.ScaledByParents = true;
    }

    public static void ScaleParticleDistance(SceneObject go, float scale)
    {
        foreach (var particles in go.GetAllBelow<Particles>(inactiveToo: true)) particles.LifeFactor *= scale;
    }

    // ---- lists that belong together

    public static void FillMapByList<K, V>(IReadOnlyList<K> keys, IReadOnlyList<V?> values, Dictionary<K, V> map) where K : notnull
    {
        if (values.Count < keys.Count) throw new ArgumentException($"{keys.Count} names have only {values.Count} values.");
        map.Clear();
        for (var i = 0; i < keys.Count; i++)
            if (values[i] is { } value) map[keys[i]] = value;
    }

    public static void FillListByMapSort<K, V>(Dictionary<K, V> map, List<K> keys, List<V> values) where K : notnull =>
        Fill(map.OrderBy(pair => pair.Key, typeof(K) == typeof(string) ? (IComparer<K>)StringComparer.Ordinal : null), keys, values);

    static void Fill<K, V>(IEnumerable<KeyValuePair<K, V>> pairs, List<K> keys, List<V> values)
    {
        keys.Clear();
        values.Clear();
        foreach (var (key, value) in pairs)
        {
            if (value == null) continue;
            keys.Add(key);
            values.Add(value);
        }
    }

    /// <summary>Enters things under what a property or, for dictionaries, an entry of that name holds.</summary>
    public static Dictionary<K, V>? ToDictionary<K, V>(List<V>? list, string key) where K : notnull
    {
        if (list == null) return null;
        var map = new Dictionary<K, V>();
        var property = typeof(V).GetProperty(key);
        foreach (var item in list)
            if (item is System.Collections.IDictionary entries) map[(K)entries[key]!] = item;
            else if (property != null) map[(K)property.GetValue(item)!] = item;
        return map;
    }
}
