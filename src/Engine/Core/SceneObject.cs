using System.Numerics;
using System.Reflection;

namespace Engine;

/// <summary>A thing of a scene: a name, a place in the tree and in space, and the components that give it behaviour.</summary>
public sealed partial class SceneObject
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];
    SceneObject? parent;
    bool active = true;

    public SceneObject(string name = "Object", SceneObject? parent = null)
    {
        Name = name;
        if (parent != null)
        {
            LayerNumber = parent.LayerNumber;
            ActiveInTree = parent.ActiveInTree;
            IsTemplate = parent.IsTemplate;
        }
        Attach(parent);
    }

    /// <summary>Makes the root of a template: an object that never lives and stands in no scene.</summary>
    internal static SceneObject CreateTemplate(string name) => new(name, isTemplate: true);

    SceneObject(string name, bool isTemplate)
    {
        Name = name;
        IsTemplate = isTemplate;
        ActiveInTree = false;
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";

    /// <summary>The template that the object was copied from, for messages about it.</summary>
    public string TemplatePath { get; internal set; } = "";

    internal bool IsTemplate { get; }
    internal bool IsPendingDestroy, IsDestroyed;

    internal bool IsPendingDestroyInTree
    {
        get
        {
            for (var o = this; o != null; o = o.parent)
                if (o.IsPendingDestroy) return true;
            return false;
        }
    }

    public string Layer { get => Layers.Name(LayerNumber); set => LayerNumber = Layers.Number(value); }
    public int LayerNumber { get; set; }

    /// <summary>Whether the object itself is switched on. What it carries and holds lives only while all above it are too.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value) return;
            active = value;
            ComponentLifecycle.RefreshTree(this);
        }
    }

    public bool ActiveInTree { get; internal set; } = true;

    // ---- the tree

    /// <summary>The object above; a change keeps the place below the parent.</summary>
    public SceneObject? Parent { get => parent; set => SetParent(value, keepWorld: false); }

    public ReadOnlyList<SceneObject> Children => new(children);

    /// <summary>Raised when a child comes, goes or moves among its siblings.</summary>
    public event Action? ChildrenChanged;

    /// <param name="keepWorld">Whether the object stays where it is in the world, rather than where it is below its parent.</param>
    public void SetParent(SceneObject? to, bool keepWorld)
    {
        // What is gone stays gone, wherever somebody puts it.
        if (parent == to || IsDestroyed) return;
        if (to is { IsDestroyed: true })
        {
            // Whoever is put below something that is gone goes with it.
            Destroy();
            return;
        }
        if (to?.IsWithin(this) == true) throw new InvalidOperationException($"{Path} can't be put below itself.");
        var (position, rotation, scale) = keepWorld ? (Position, Rotation, WorldScale) : default;
        Detach();
        Attach(to);
        InvalidateMatrix();
        Area?.Invalidate();
        if (keepWorld)
        {
            Position = position;
            Rotation = rotation;
            var above = to?.WorldScale ?? Vector3.One;
            LocalScale = new(Part(scale.X, above.X), Part(scale.Y, above.Y), Part(scale.Z, above.Z));
        }
        ComponentLifecycle.RefreshTree(this);

        static float Part(float whole, float above) => above == 0 ? 0 : whole / above;
    }

    void Attach(SceneObject? to)
    {
        parent = to;
        if (to == null) Scenes.AddRoot(this);
        else
        {
            to.children.Add(this);
            to.ChildrenChanged?.Invoke();
        }
    }

    internal void Detach()
    {
        if (parent == null) Scenes.RemoveRoot(this);
        else
        {
            parent.children.Remove(this);
            parent.ChildrenChanged?.Invoke();
            parent = null;
        }
    }

    /// <summary>Whether this is the other object, or lies anywhere below it.</summary>
    public bool IsWithin(SceneObject other)
    {
        for (var o = this; o != null; o = o.parent)
            if (o == other) return true;
        return false;
    }

    /// <summary>The place among the siblings; later ones are drawn above earlier ones.</summary>
    public int SiblingIndex
    {
        get => parent?.children.IndexOf(this) ?? Scenes.IndexOf(this);
        set
        {
            if (parent == null) return;
            parent.children.Remove(this);
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            parent.ChildrenChanged?.Invoke();
        }
    }

    /// <summary>The names from the root to this object, for messages.</summary>
    public string Path => parent == null ? Name : $"{parent.Path}/{Name}";

    /// <summary>
    /// Finds an object below by its name or the path to it ("Buttons/Cancel"): the nearest level first, inactive ones too.
    /// </summary>
    public SceneObject? Find(string path)
    {
        var name = path.AsSpan(path.LastIndexOf('/') + 1);
        var level = new Queue<SceneObject>(children);
        while (level.TryDequeue(out var o))
        {
            if (name.SequenceEqual(o.Name) && o.PathEndsWith(path)) return o;
            foreach (var child in o.children) level.Enqueue(child);
        }
        return null;
    }

    /// <summary>Whether the path to this object ends with the given names.</summary>
    internal bool PathEndsWith(string path)
    {
        var o = this;
        var rest = path.AsSpan();
        while (true)
        {
            var slash = rest.LastIndexOf('/');
            if (o == null || !rest[(slash + 1)..].SequenceEqual(o.Name)) return false;
            if (slash < 0) return true;
            rest = rest[..slash];
            o = o.parent;
        }
    }

    /// <summary>This object and all below it, each before what it holds.</summary>
    public IEnumerable<SceneObject> DescendantsAndSelf()
    {
        var stack = new Stack<SceneObject>();
        stack.Push(this);
        while (stack.TryPop(out var o))
        {
            yield return o;
            for (var i = o.children.Count - 1; i >= 0; i--) stack.Push(o.children[i]);
        }
    }

    // ---- components

    public ReadOnlyList<Component> Components => new(components);

    public T Add<T>() where T : Component, new() => (T)Add(new T());

    public Component Add(Type type) => Add((Component)Activator.CreateInstance(type)!);

    Component Add(Component component)
    {
        AddDeferred(component);
        if (ActiveInTree) ComponentLifecycle.Refresh(component);
        return component;
    }

    /// <summary>Adds a component that begins to live only when the whole tree stands.</summary>
    internal void AddDeferred(Component component)
    {
        component.Obj = this;
        components.Add(component);
        if (component is INeedsArea) Area ??= new Area(this);
    }

    internal void Remove(Component component) => components.Remove(component);

    /// <summary>The first component of a class or interface on this object.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T wanted && component.State < ComponentState.PendingDestroy) return wanted;
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (var component in components)
            if (type.IsInstanceOfType(component) && component.State < ComponentState.PendingDestroy) return component;
        return null;
    }

    public IEnumerable<T> GetAll<T>() where T : class =>
        components.Where(static component => component.State < ComponentState.PendingDestroy).OfType<T>();

    /// <summary>The nearest one on this object or above it.</summary>
    public T? FindInParents<T>() where T : class
    {
        for (var o = this; o != null; o = o.parent)
            if (o.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>The first one on this object or below it, in the order of the tree.</summary>
    public T? FindInChildren<T>(bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !active) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in children)
            if (child.FindInChildren<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>All on this object and below it, in the order of the tree.</summary>
    public List<T> FindAllInChildren<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        Collect(this);
        return found;

        void Collect(SceneObject o)
        {
            if (!inactiveToo && !o.active) return;
            foreach (var component in o.components)
                if (component is T wanted && component.State < ComponentState.PendingDestroy) found.Add(wanted);
            foreach (var child in o.children) Collect(child);
        }
    }

    /// <summary>
    /// Calls the method of that name on every component that has one, inactive ones too; nobody needs to listen.
    /// </summary>
    public void Send(string message, object? argument = null)
    {
        foreach (var component in components.ToArray())
        {
            if (component.Class.Message(message) is not { } method) continue;
            try { method.Invoke(component, method.GetParameters().Length == 0 ? null : [argument]); }
            catch (TargetInvocationException error) { ComponentLifecycle.LogFailure(component, message, error.InnerException ?? error); }
            catch (Exception error) { ComponentLifecycle.LogFailure(component, message, error); }
        }
    }

    // ---- copies and the end

    /// <summary>
    /// Copies this object with all it carries and holds. References that point inside the copied tree point into the copy,
    /// all others stay. The copy has the name of the original with "(Clone)" behind it.
    /// </summary>
    /// <param name="place">Called before anything in the copy is created: the moment to name, place or fill it.</param>
    public SceneObject Copy(SceneObject? under = null, Action<SceneObject>? place = null)
    {
        var copy = TreeCopy.Of(this, under);
        copy.Name = Name + "(Clone)";
        place?.Invoke(copy);
        ComponentLifecycle.RefreshTree(copy);
        return copy;
    }

    /// <summary>Copies the object and gives the copy's component of a class.</summary>
    public T Copy<T>(SceneObject? under = null) where T : class =>
        Copy(under).Get<T>() ?? throw new InvalidOperationException($"{Path} has no {typeof(T).Name}.");

    /// <summary>
    /// Removes the object at the end of the frame, or after some seconds. From the call on (with a delay: once it has passed)
    /// the object and all that it holds are no longer alive.
    /// </summary>
    public void Destroy(float delay = 0) => ComponentLifecycle.ScheduleDestroy(this, delay);

    /// <summary>Removes the object within the call.</summary>
    public void DestroyNow() => ComponentLifecycle.End(this);

    public override string ToString() => Path;
}
