namespace Engine;

/// <summary>The scenes: trees of objects of which one set is shown at a time. Objects that are kept outlive the changes.</summary>
public static class Scenes
{
    static readonly List<SceneObject> roots = [];
    static readonly HashSet<SceneObject> persistent = [];
    static string? next;

    /// <summary>The name of the scene that is shown; "" before the first.</summary>
    public static string Current { get; private set; } = "";

    /// <summary>All objects without a parent.</summary>
    public static IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>Raised before the present scene is taken down.</summary>
    public static event Action? Unloading;

    /// <summary>Raised when a scene has been built, before anything in it is started.</summary>
    public static event Action<string>? Loaded;

    /// <summary>Replaces the scene by another after this frame. The last call of a frame holds.</summary>
    public static void Load(string name) => next = name;

    /// <summary>Makes an object outlive the scene that it stands in. It leaves its parent.</summary>
    public static void KeepAcrossScenes(this SceneObject obj)
    {
        obj.SetParent(null, keepWorld: true);
        persistent.Add(obj);
    }

    /// <summary>The first one in the tree of any root, inactive ones on demand.</summary>
    public static T? Find<T>(bool inactiveToo = false) where T : class
    {
        foreach (var root in roots.ToArray())
            if (root.FindInChildren<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>All in the trees of the roots, inactive ones on demand.</summary>
    public static IEnumerable<T> All<T>(bool inactiveToo = false) where T : class =>
        roots.ToArray().SelectMany(root => root.FindAllInChildren<T>(inactiveToo));

    /// <summary>Finds an active object by its name or the end of its path.</summary>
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
        // What others make when they are destroyed goes too; a few turns are enough for all but those that never end.
        for (var turn = 0; turn < 4; turn++)
            foreach (var root in roots.ToArray())
                if (!persistent.Contains(root)) root.DestroyNow();
        Current = name;
        scene.Copy(place: copy => copy.Name = name);
        Loop.Raise(Loaded, nameof(Loaded), handler => handler(name));
    }

    internal static void Reset()
    {
        // What outlives the scenes serves them to the end.
        foreach (var root in roots.OrderBy(persistent.Contains).ToArray()) root.DestroyNow();
        roots.Clear();
        persistent.Clear();
        next = null;
        Current = "";
    }
}
