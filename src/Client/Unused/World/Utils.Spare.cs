using System.Runtime.InteropServices;
using Common;
using Engine;

namespace Client;

public static partial class Utils
{
    static readonly LayerMask solidLayers = Layers.Mask("LowWall", "ItemBlock", "Default");

    /// <summary>Returns whether there is a solid obstacle in front of an object.</summary>
    public static bool HitRayCast(SceneObject ts, float maxDist, out RayHit hit)
    {
        var found = Rays.Cast(new Ray(ts.Position, ts.Forward), maxDist, solidLayers);
        hit = found.GetValueOrDefault();
        return found != null;
    }

    public static MyCharacter? GetCharacterByCollider(Collider col) => col.Obj.Parent?.Get<MyCharacter>();

    public static IBattleObject? GetBattleObjectByCollider(Collider col) => col.Obj.Parent?.Get<MyGameObject>() as IBattleObject;

    public static void FillListByMap<K, V>(Dictionary<K, V> map, List<K> keys, List<V> values) where K : notnull => Fill(map, keys, values);

    public static void RandomSort<T>(List<T> list) => Host.Current.Random.Shuffle(CollectionsMarshal.AsSpan(list));

    /// <summary>Indexes items by the property with the given name or, if they are dictionaries, by the entry with that name.</summary>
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
