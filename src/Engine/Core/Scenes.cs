namespace Engine;

/// <summary>The objects of the current scene. Only one scene is loaded at a time, but objects can be kept across scene changes.</summary>
public static class Scenes
{
    static readonly List<SceneObject> roots = [];
    static readonly HashSet<SceneObject> persistent = [];
    static string? next;

    /// <summary>Name of the current scene; "" before the first one.</summary>
    public static string Current { get; private set; } = "";

    /// <summary>All objects without a parent.</summary>
    public static IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>Raised before the current scene is destroyed.</summary>
    public static event Action? Unloading;

    /// <summary>Raised when a scene has been built, before any of its components is started.</summary>
    public static event Action<string>? Loaded;

    /// <summary>Switches to another scene at the end of this frame. If it is called several times, the last call wins.</summary>
    public static void Load(string name) => next = name;

    /// <summary>Keeps an object when the scene changes. It becomes a root object.</summary>
    public static void KeepAcrossScenes(this SceneObject obj)
    {
        obj.SetParent(null, keepWorld: true);
        persistent.Add(obj);
    }

    /// <summary>Returns the first match in the trees of all roots, or null.</summary>
    public static T? Find<T>(bool includeInactive = false) where T : class
    {
        foreach (var root in roots.ToArray())
            if (root.FindInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    /// <summary>Returns all matches in the trees of all roots.</summary>
    public static IEnumerable<T> All<T>(bool includeInactive = false) where T : class =>
        roots.ToArray().SelectMany(root => root.FindAllInChildren<T>(includeInactive));

    /// <summary>Returns an active object by its name or the end of its path, or null.</summary>
    public static SceneObject? Find(string path) => All().FirstOrDefault(o => o.IsAlive() && o.ActiveInTree && o.PathEndsWith(path));

    public static SceneObject? FindTag(string tag) => All().FirstOrDefault(o => o.IsAlive() && o.ActiveInTree && o.Tag == tag);

    public static IEnumerable<SceneObject> All() => roots.ToArray().SelectMany(root => root.DescendantsAndSelf());

    internal static void AddRoot(SceneObject obj) => roots.Add(obj);

    internal static void RemoveRoot(SceneObject obj)
    {
        roots.Remove(obj);
        persistent.Remove(obj);
    }

    internal static int IndexOf(SceneObject obj) => roots.IndexOf(obj);

    internal static void LoadPending()
    {
        if (next is { } name) SwitchTo(name);
    }

    static void SwitchTo(string name)
    {
        next = null;
        if (Templates.Find("Scene/" + name) is not { } scene)
        {
            Loop.Log.Error($"There is no scene {name}.");
            return;
        }
        Loop.Raise(Unloading, nameof(Unloading), static handler => handler());
        // Objects may create others while they are destroyed. Four passes remove those, too, without looping forever.
        for (var pass = 0; pass < 4; pass++)
            foreach (var root in roots.ToArray())
                if (!persistent.Contains(root)) root.DestroyNow();
        Current = name;
        scene.Copy(prepare: copy => copy.Name = name);
        Loop.Raise(Loaded, nameof(Loaded), handler => handler(name));
    }

    internal static void Reset()
    {
        // Persistent objects are destroyed last, because the others may still use them.
        foreach (var root in roots.OrderBy(persistent.Contains).ToArray()) root.DestroyNow();
        roots.Clear();
        persistent.Clear();
        next = null;
        Current = "";
    }
}
