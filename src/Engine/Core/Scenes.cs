namespace Engine;

/// <summary>The objects of the current scene. Only one scene is loaded at a time, but objects can be kept across scene changes.</summary>
public static class Scenes
{
    static readonly List<SceneObject> roots = [];
    static readonly HashSet<SceneObject> persistentObjects = [];
    static string? nextSceneName;

    /// <summary>Name of the current scene; "" before the first one.</summary>
    public static string Current { get; private set; } = "";

    /// <summary>All objects without a parent.</summary>
    public static IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>Raised before the current scene is destroyed.</summary>
    public static event Action? Unloading;

    /// <summary>Raised when a scene has been built, before any of its components is started.</summary>
    public static event Action<string>? Loaded;

    /// <summary>Raised when a scene can't be loaded, because its files are missing or damaged. The current scene continues.</summary>
    public static event Action? LoadFailed;

    /// <summary>Switches to another scene at the end of this frame. If it is called several times, the last call wins.</summary>
    public static void Load(string name) => nextSceneName = name;

    /// <summary>Keeps an object when the scene changes. It becomes a root object.</summary>
    public static void KeepAcrossScenes(this SceneObject obj)
    {
        obj.SetParent(null, keepWorld: true);
        persistentObjects.Add(obj);
    }

    /// <summary>Returns the first matching component of all objects, or null.</summary>
    public static T? Find<T>(bool includeInactive = false) where T : class
    {
        foreach (var root in roots.ToArray())
            if (root.FindInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    /// <summary>Returns all matching components of all objects.</summary>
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
        persistentObjects.Remove(obj);
    }

    internal static int IndexOf(SceneObject obj) => roots.IndexOf(obj);

    internal static void LoadPending()
    {
        if (nextSceneName is { } name) SwitchTo(name);
    }

    static void SwitchTo(string name)
    {
        nextSceneName = null;
        if (Templates.Find("Scene/" + name) is not { } scene)
        {
            Loop.Log.Error($"There is no scene {name}.");
            Loop.Raise(LoadFailed, nameof(LoadFailed), static handler => handler());
            return;
        }
        Loop.Raise(Unloading, nameof(Unloading), static handler => handler());
        // Objects may create others while they are destroyed. Repeat this a few times
        // to remove those as well, without risking an endless loop.
        for (var pass = 0; pass < 4; pass++)
            foreach (var root in roots.ToArray())
                if (!persistentObjects.Contains(root)) root.DestroyNow();
        Current = name;
        scene.Copy(prepare: copy => copy.Name = name);
        Loop.Raise(Loaded, nameof(Loaded), handler => handler(name));
    }

    internal static void Reset()
    {
        // Persistent objects are destroyed last, because the others may still use them.
        foreach (var root in roots.OrderBy(persistentObjects.Contains).ToArray()) root.DestroyNow();
        roots.Clear();
        persistentObjects.Clear();
        nextSceneName = null;
        Current = "";
    }
}
