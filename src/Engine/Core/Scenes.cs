namespace Engine;

/// <summary>The scenes: trees of objects of which one set is shown at a time. Objects that are kept outlive the changes.</summary>
public static class Scenes
{
    static readonly List<SceneObject> roots = [];
    static readonly HashSet<SceneObject> kept = [];
    static string? next;

    /// <summary>The name of the scene that is shown; "" before the first.</summary>
    public static string Current { get; private set; } = "";

    /// <summary>All objects without a parent.</summary>
    public static IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>Raised before the present scene is taken down.</summary>
    public static event Action? Leaving;

    /// <summary>Raised when a scene has been built, before anything in it is started.</summary>
    public static event Action<string>? Loaded;

    /// <summary>Replaces the scene by another after this frame. The last call of a frame holds.</summary>
    public static void Load(string name) => next = name;

    /// <summary>Makes an object outlive the scene that it stands in. It leaves its parent.</summary>
    public static void Keep(this SceneObject obj)
    {
        obj.SetParent(null, keepWorld: true);
        kept.Add(obj);
    }

    /// <summary>The first one in the tree of any root, inactive ones on demand.</summary>
    public static T? Find<T>(bool inactiveToo = false) where T : class
    {
        foreach (var root in roots.ToArray())
            if (root.GetBelow<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>All in the trees of the roots, inactive ones on demand.</summary>
    public static IEnumerable<T> All<T>(bool inactiveToo = false) where T : class =>
        roots.ToArray().SelectMany(root => root.GetAllBelow<T>(inactiveToo));

    /// <summary>Finds an active object by its name or the end of its path.</summary>
    public static SceneObject? Find(string path) => All().FirstOrDefault(o => o.IsAlive() && o.ActiveInTree && o.EndsPath(path));

    public static SceneObject? FindTag(string tag) => All().FirstOrDefault(o => o.IsAlive() && o.ActiveInTree && o.Tag == tag);

    public static IEnumerable<SceneObject> All() => roots.ToArray().SelectMany(root => root.Tree());

    internal static void Adopt(SceneObject obj) => roots.Add(obj);

    internal static void Release(SceneObject obj)
    {
        roots.Remove(obj);
        kept.Remove(obj);
    }

    internal static int IndexOf(SceneObject obj) => roots.IndexOf(obj);

    internal static void Change()
    {
        if (next is { } name) ChangeTo(name);
    }

    static void ChangeTo(string name)
    {
        next = null;
        if (Templates.Find("Scene/" + name) is not { } scene)
        {
            Loop.Log.Error($"There is no scene {name}.");
            return;
        }
        Loop.Raise(Leaving, nameof(Leaving), static handler => handler());
        // What others make when they are destroyed goes too; a few turns are enough for all but those that never end.
        for (var turn = 0; turn < 4; turn++)
            foreach (var root in roots.ToArray())
                if (!kept.Contains(root)) root.DestroyNow();
        Current = name;
        scene.Copy(place: copy => copy.Name = name);
        Loop.Raise(Loaded, nameof(Loaded), handler => handler(name));
    }

    internal static void Reset()
    {
        // What outlives the scenes serves them to the end.
        foreach (var root in roots.OrderBy(kept.Contains).ToArray()) root.DestroyNow();
        roots.Clear();
        kept.Clear();
        next = null;
        Current = "";
    }
}
