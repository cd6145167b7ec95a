/*
 * Keeps the registries behind these three modes, keyed by kind and, for effects bound to an
 * object, first by the effect's mySource. Effects are entered by the NotifyStart methods and taken
 * out by the matching NotifyEnd methods, so both calls must see the same kind and the same
 * mySource. Starting an exclusive effect ends the one before it, while parallel and stacked
 * effects collect in lists in the order of their start. Lists and inner maps are dropped as soon
 * as their last entry is removed, and the lookups rely on that.
 */
using Common;
using Engine;

namespace Client;

/// <summary>
/// Tracks which effects of a kind are running: exclusive ones, of which only one runs in the scene or on an object; parallel ones, which
/// can be counted; and stacked ones, of which only the top one shows. The kind is the trigger's class, unless another one is given.
/// </summary>
partial class TriggerManager
{
    readonly Dictionary<Type, BaseTrigger> myMutexMap = [];
    readonly Dictionary<SceneObject, Dictionary<Type, BaseTrigger>> myObjectMutexMap = [];
    readonly Dictionary<Type, List<BaseTrigger>> myParalMap = [];
    /// <summary>
    /// In myObjectHeapMap, the last element of a list is the top of the stack.
    /// </summary>
    readonly Dictionary<SceneObject, Dictionary<Type, List<BaseTrigger>>> myObjectParalMap = [], myObjectHeapMap = [];

    // ---- exclusive effects

    public void NotifyStartMutexTrigger(BaseTrigger trigger) => NotifyStartMutexTrigger(trigger.GetType(), trigger);
    /// <summary>
    /// The old effect is ended before the new one is stored. If it reports its end at once, it
    /// removes only its own entry; if it reports later, the entry already belongs to its successor.
    /// </summary>
    public void NotifyStartMutexTrigger(Type kind, BaseTrigger trigger)
    {
        EndOther(myMutexMap, kind);
        myMutexMap[kind] = trigger;
    }

    public void NotifyEndMutexTrigger(BaseTrigger trigger) => NotifyEndMutexTrigger(trigger.GetType(), trigger);
    /// <summary>
    /// Removes the entry only if it still holds this effect. For example, when B has replaced A and
    /// A reports its end after fading out, the map holds B, and B stays registered.
    /// </summary>
    public void NotifyEndMutexTrigger(Type kind, BaseTrigger trigger)
    {
        if (myMutexMap.GetValueOrDefault(kind) == trigger) myMutexMap.Remove(kind);
    }

    public void EndMutexTrigger(Type kind)
    {
        if (!GetMutexTrigger(kind).IsAlive()) return;
        EndOther(myMutexMap, kind);
        // Does nothing if the effect has already removed itself while it was ending.
        myMutexMap.Remove(kind);
    }

    public BaseTrigger? GetMutexTrigger(Type kind) => myMutexMap.GetValueOrDefault(kind);

    public BaseTrigger? GetObjectMutexTrigger(BaseTrigger trigger, Type? kind = null) =>
        myObjectMutexMap.GetValueOrDefault(trigger.mySource)?.GetValueOrDefault(kind ?? trigger.GetType());

    public void NotifyStartObjectMutexTrigger(BaseTrigger trigger, Type? kind = null)
    {
        kind ??= trigger.GetType();
        if (myObjectMutexMap.TryGetValue(trigger.mySource, out var running)) EndOther(running, kind);
        // Ending the other effect may have removed the object's last entry, so look it up again.
        GetOrAdd(myObjectMutexMap, trigger.mySource)[kind] = trigger;
    }

    public void NotifyEndObjectMutexTrigger(BaseTrigger trigger, Type? kind = null)
    {
        kind ??= trigger.GetType();
        if (!myObjectMutexMap.TryGetValue(trigger.mySource, out var running) || running.GetValueOrDefault(kind) != trigger) return;
        running.Remove(kind);
        if (running.Count == 0) myObjectMutexMap.Remove(trigger.mySource);
    }

    /// <summary>
    /// Leaves the entry in the map, so the caller must overwrite or remove it. An exception from
    /// the old effect is only logged, because otherwise the new one would not be registered.
    /// </summary>
    static void EndOther(Dictionary<Type, BaseTrigger> running, Type kind)
    {
        if (!running.GetValueOrDefault(kind).IsAlive()) return;
        try { running[kind].EndAndDestroy(); }
        catch (Exception error) { LogUtils.Error(error); }
    }

    // ---- parallel effects

    public void NotifyStartParalTrigger(BaseTrigger trigger) => GetOrAdd(myParalMap, trigger.GetType()).Add(trigger);
    public void NotifyEndParalTrigger(BaseTrigger trigger) => Remove(myParalMap, trigger.GetType(), trigger);
    public int GetParalTriggerCount(BaseTrigger trigger) => myParalMap.GetValueOrDefault(trigger.GetType())?.Count ?? 0;
    /// <summary>
    /// Index 0 is the earliest started effect still registered. Throws if none of the kind is
    /// running or the index isn't below GetParalTriggerCount.
    /// </summary>
    public BaseTrigger GetParalTrigger(BaseTrigger trigger, int index) => myParalMap[trigger.GetType()][index];

    public void NotifyStartObjectParalTrigger(BaseTrigger trigger, Type? kind = null) =>
        GetOrAdd(GetOrAdd(myObjectParalMap, trigger.mySource), kind ?? trigger.GetType()).Add(trigger);

    public void NotifyEndObjectParalTrigger(BaseTrigger trigger, Type? kind = null) => Remove(myObjectParalMap, trigger, kind);
    public int GetObjectParalTriggerCount(BaseTrigger trigger, Type? kind = null) => GetObjectParalTrigger(trigger, kind)?.Count ?? 0;
    /// <summary>
    /// Returns the registry's own list, or null if there is none. Effects that report their end
    /// change it, so copy it before ending them in a loop.
    /// </summary>
    public List<BaseTrigger>? GetObjectParalTrigger(BaseTrigger trigger, Type? kind = null) => Find(myObjectParalMap, trigger, kind);

    // ---- stacked effects

    public void NotifyStartObjectHeapTrigger(BaseTrigger trigger, Type? kind = null)
    {
        var heap = GetOrAdd(GetOrAdd(myObjectHeapMap, trigger.mySource), kind ?? trigger.GetType());
        // A repeated start neither moves the effect to the top nor adds a second entry, which a
        // single end would leave behind.
        if (!heap.Contains(trigger)) heap.Add(trigger);
    }

    /// <summary>Removes an effect. If it was on top, the next one starts again.</summary>
    /// <returns>Whether no effect is left.</returns>
    public bool NotifyEndObjectHeapTrigger(BaseTrigger trigger, Type? kind = null)
    {
        if (GetObjectHeapTrigger(trigger, kind) is not { } heap) return true;
        // Must be read before the removal. With A, B and C stacked, the end of C restarts B, but
        // the end of B under C restarts nothing.
        var wasTop = heap[^1] == trigger;
        Remove(myObjectHeapMap, trigger, kind);
        if (wasTop && heap.Count > 0 && heap[^1].IsAlive()) heap[^1].Restart();
        return heap.Count == 0;
    }

    public int GetObjectHeapTriggerCount(BaseTrigger trigger, Type? kind = null) => GetObjectHeapTrigger(trigger, kind)?.Count ?? 0;
    public List<BaseTrigger>? GetObjectHeapTrigger(BaseTrigger trigger, Type? kind = null) => Find(myObjectHeapMap, trigger, kind);
    /// <summary>
    /// Indexing from the end can't fail here, since an emptied list is no longer in the map.
    /// </summary>
    public BaseTrigger? GetObjHeapLastTrigger(BaseTrigger trigger, Type? kind = null) => GetObjectHeapTrigger(trigger, kind)?[^1];

    // ---- helpers

    static TValue GetOrAdd<TKey, TValue>(Dictionary<TKey, TValue> map, TKey key) where TKey : notnull where TValue : new() =>
        map.TryGetValue(key, out var known) ? known : map[key] = new();

    static List<BaseTrigger>? Find(Dictionary<SceneObject, Dictionary<Type, List<BaseTrigger>>> map, BaseTrigger trigger, Type? kind) =>
        map.GetValueOrDefault(trigger.mySource)?.GetValueOrDefault(kind ?? trigger.GetType());

    static void Remove(Dictionary<SceneObject, Dictionary<Type, List<BaseTrigger>>> map, BaseTrigger trigger, Type? kind)
    {
        if (!map.TryGetValue(trigger.mySource, out var running)) return;
        Remove(running, kind ?? trigger.GetType(), trigger);
        // Otherwise the map would hold on to objects that have no effects left.
        if (running.Count == 0) map.Remove(trigger.mySource);
    }

    static void Remove(Dictionary<Type, List<BaseTrigger>> map, Type kind, BaseTrigger trigger)
    {
        if (!map.TryGetValue(kind, out var running)) return;
        running.Remove(trigger);
        if (running.Count == 0) map.Remove(kind);
    }
}
