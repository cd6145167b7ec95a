using System.Numerics;
using System.Reflection;

namespace Engine;

/// <summary>An object of a scene, with a name, a position in the tree and in space, and components that define its behaviour.</summary>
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

    /// <summary>Creates the root of a template: an object that belongs to no scene and whose components never run.</summary>
    internal static SceneObject CreateTemplate(string name) => new(name, isTemplate: true);

    SceneObject(string name, bool isTemplate)
    {
        Name = name;
        IsTemplate = isTemplate;
        ActiveInTree = false;
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";

    /// <summary>Path of the template that the object was copied from, for error messages.</summary>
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

    /// <summary>Whether the object itself is active. Its components and children run only if all its ancestors are active, too.</summary>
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

    /// <summary>The parent object. Setting it keeps the local position, rotation and scale.</summary>
    public SceneObject? Parent { get => parent; set => SetParent(value, keepWorld: false); }

    public ReadOnlyList<SceneObject> Children => new(children);

    /// <summary>Raised when a child is added, removed or reordered.</summary>
    public event Action? ChildrenChanged;

    /// <param name="keepWorld">Whether to keep the position, rotation and scale in the world instead of the local ones.</param>
    public void SetParent(SceneObject? newParent, bool keepWorld)
    {
        // Destroyed objects can't return to the tree.
        if (parent == newParent || IsDestroyed) return;
        if (newParent is { IsDestroyed: true })
        {
            // An object that is moved below a destroyed one is destroyed, too.
            Destroy();
            return;
        }
        if (newParent?.IsWithin(this) == true) throw new InvalidOperationException($"{Path} can't be moved below itself.");
        var (position, rotation, scale) = keepWorld ? (Position, Rotation, WorldScale) : default;
        Detach();
        Attach(newParent);
        InvalidateMatrix();
        Area?.Invalidate();
        if (keepWorld)
        {
            Position = position;
            Rotation = rotation;
            var parentScale = newParent?.WorldScale ?? Vector3.One;
            LocalScale = new(Divide(scale.X, parentScale.X), Divide(scale.Y, parentScale.Y), Divide(scale.Z, parentScale.Z));
        }
        ComponentLifecycle.RefreshTree(this);

        static float Divide(float value, float divisor) => divisor == 0 ? 0 : value / divisor;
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

    /// <summary>Whether this object is the given one or one of its descendants.</summary>
    public bool IsWithin(SceneObject other)
    {
        for (var o = this; o != null; o = o.parent)
            if (o == other) return true;
        return false;
    }

    /// <summary>Position among the siblings. Later ones are drawn on top of earlier ones.</summary>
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

    /// <summary>The path from the root to this object, for messages. Slashes separate the names.</summary>
    public string Path => parent == null ? Name : $"{parent.Path}/{Name}";

    /// <summary>
    /// Finds a descendant by its name or the end of its path ("Buttons/Cancel"), even if
    /// it is inactive. The nearest level is searched first.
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

    /// <summary>Returns this object and all its descendants, parents before their children.</summary>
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

    /// <summary>Adds a component whose callbacks run only after the whole tree has been built.</summary>
    internal void AddDeferred(Component component)
    {
        component.Obj = this;
        components.Add(component);
        if (component is INeedsArea) Area ??= new Area(this);
    }

    internal void Remove(Component component) => components.Remove(component);

    /// <summary>Returns the first component of a class or interface on this object, or null.</summary>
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

    /// <summary>Returns the nearest matching component on this object or its ancestors, or null.</summary>
    public T? FindInParents<T>() where T : class
    {
        for (var o = this; o != null; o = o.parent)
            if (o.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>Returns the first matching component on this object or its descendants in tree order, or null.</summary>
    public T? FindInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !active) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in children)
            if (child.FindInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    /// <summary>Returns all matching components on this object and its descendants in tree order.</summary>
    public List<T> FindAllInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(this);
        return found;

        void Collect(SceneObject o)
        {
            if (!includeInactive && !o.active) return;
            foreach (var component in o.components)
                if (component is T wanted && component.State < ComponentState.PendingDestroy) found.Add(wanted);
            foreach (var child in o.children) Collect(child);
        }
    }

    /// <summary>
    /// Calls the method with the message's name on every component of this object that has one, even if the component is disabled. Does
    /// nothing if there is no such method.
    /// </summary>
    public void Send(string message, object? argument = null)
    {
        foreach (var component in components.ToArray())
        {
            if (component.Class.FindMessageHandler(message) is not { } method) continue;
            try { method.Invoke(component, method.GetParameters().Length == 0 ? null : [argument]); }
            catch (TargetInvocationException error) { ComponentLifecycle.LogFailure(component, message, error.InnerException ?? error); }
            catch (Exception error) { ComponentLifecycle.LogFailure(component, message, error); }
        }
    }

    // ---- copying and destroying

    /// <summary>
    /// Copies this object with its components and descendants. References between them are changed to the copies; all other references are
    /// kept. The copy has the name of the original with "(Clone)" appended.
    /// </summary>
    /// <param name="prepare">Called before the components of the copy get their first callback, to name, position or fill the copy.</param>
    public SceneObject Copy(SceneObject? parent = null, Action<SceneObject>? prepare = null)
    {
        var copy = TreeCopy.Create(this, parent);
        copy.Name = Name + "(Clone)";
        prepare?.Invoke(copy);
        ComponentLifecycle.RefreshTree(copy);
        return copy;
    }

    /// <summary>Copies the object and returns the copy's component of the given type.</summary>
    public T Copy<T>(SceneObject? parent = null) where T : class =>
        Copy(parent).Get<T>() ?? throw new InvalidOperationException($"{Path} has no {typeof(T).Name}.");

    /// <summary>
    /// Destroys the object at the end of the frame, or after a delay in seconds. The object and its descendants stop counting as alive
    /// immediately or, with a delay, when it has passed.
    /// </summary>
    public void Destroy(float delay = 0) => ComponentLifecycle.ScheduleDestroy(this, delay);

    /// <summary>Destroys the object immediately, before the method returns.</summary>
    public void DestroyNow() => ComponentLifecycle.DestroyNow(this);

    public override string ToString() => Path;
}
