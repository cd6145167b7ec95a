namespace Engine;

/// <summary>Runs the life cycle of all components, from creation to destruction.</summary>
static class ComponentLifecycle
{
    static readonly CallbackList frameCallbacks =
        new(ComponentState.InFrameList, c => c.StartOrder, nameof(Component.EachFrame), c => c.EachFrame());

    /// <summary>Also includes components that haven't started yet, because they are drawn in the frame in which they are enabled.</summary>
    static readonly CallbackList animateCallbacks =
        new(ComponentState.InAnimateList, _ => 0, nameof(Component.Animate), c => c.Animate(), beforeStart: true);

    static readonly CallbackList lateFrameCallbacks =
        new(ComponentState.InLateList, c => c.LateOrder, nameof(Component.LateFrame), c => c.LateFrame());

    static readonly List<Component> componentsToStart = [];
    static readonly List<(double Due, object What)> delayedDestroys = [];
    static readonly List<object> pendingDestroys = [];
    static List<Component>? spareList;

    public static void LogFailure(Component component, string step, Exception error) =>
        Loop.Log.Error($"{component.GetType().Name}.{step} failed on {component.Obj?.Path}: {error}");

    // ---- creating, enabling and disabling

    /// <summary>Enables or disables the components of an object and its descendants after active flags have changed.</summary>
    public static void RefreshTree(SceneObject root)
    {
        if (root.IsDestroyed) return;
        // Callbacks may activate other objects and so call this method again. Each call therefore needs a list of its own.
        var changed = Interlocked.Exchange(ref spareList, null) ?? [];
        Mark(root, root.Parent?.ActiveInTree ?? !root.IsTemplate);
        foreach (var component in changed) Create(component);
        foreach (var component in changed) Refresh(component);
        changed.Clear();
        spareList = changed;

        void Mark(SceneObject o, bool activeAbove)
        {
            var active = activeAbove && o.Active;
            if (o.ActiveInTree == active) return;
            o.ActiveInTree = active;
            foreach (var component in o.Components) changed.Add(component);
            foreach (var child in o.Children) Mark(child, active);
        }
    }

    public static void Refresh(Component component)
    {
        Create(component);
        var shouldRun = component.IsEnabledInTree();
        if (shouldRun == ((component.State & ComponentState.EnabledInTree) != 0)) return;
        if (!shouldRun)
        {
            Disable(component);
            return;
        }
        component.State |= ComponentState.EnabledInTree;
        if ((component.State & ComponentState.Started) == 0) componentsToStart.Add(component);
        if (component.Class.HasEachFrame) frameCallbacks.Add(component);
        if (component.Class.HasAnimate) animateCallbacks.Add(component);
        if (component.Class.HasLateFrame) lateFrameCallbacks.Add(component);
        component.IsBeingEnabled = true;
        Call(component, nameof(Component.WhenEnabled), static c => c.WhenEnabled());
        component.IsBeingEnabled = false;
    }

    static void Create(Component component)
    {
        if (!component.Obj.ActiveInTree || (component.State & (ComponentState.Created | ComponentState.Destroyed)) != 0) return;
        component.State |= ComponentState.Created;
        Call(component, nameof(Component.WhenCreated), static c => c.WhenCreated());
    }

    static void Call(Component component, string step, Action<Component> call)
    {
        try { call(component); }
        catch (Exception error) { LogFailure(component, step, error); }
    }

    // ---- the steps of a frame

    /// <summary>
    /// Starts all newly enabled components, lowest order first. Repeats this for components that are enabled in the process.
    /// </summary>
    public static void StartAll()
    {
        while (componentsToStart.Count > 0)
        {
            var batch = componentsToStart.OrderBy(component => component.Class.StartOrder).ToArray();
            componentsToStart.Clear();
            foreach (var component in batch)
            {
                // Skip components that have been disabled again. They start when they are next enabled.
                if ((component.State & (ComponentState.EnabledInTree | ComponentState.Started)) != ComponentState.EnabledInTree) continue;
                component.State |= ComponentState.Started;
                Call(component, nameof(Component.WhenStarted), static c => c.WhenStarted());
            }
        }
    }

    public static void CallEachFrame() => frameCallbacks.CallAll();
    public static void CallAnimate() => animateCallbacks.CallAll();
    public static void CallLateFrame() => lateFrameCallbacks.CallAll();

    // ---- destroying

    public static void ScheduleDestroy(object target, float delay)
    {
        if (delay > 0) delayedDestroys.Add((Time.Seconds + delay, target));
        else if (MarkPendingDestroy(target)) pendingDestroys.Add(target);
    }

    static bool MarkPendingDestroy(object target)
    {
        switch (target)
        {
            case SceneObject { IsPendingDestroy: false } o:
                o.IsPendingDestroy = true;
                return true;
            case Component c when (c.State & (ComponentState.PendingDestroy | ComponentState.Destroyed)) == 0:
                c.State |= ComponentState.PendingDestroy;
                return true;
            default: return false;
        }
    }

    /// <summary>Queues the delayed destructions whose time has come.</summary>
    public static void QueueDueDestroys()
    {
        for (var i = 0; i < delayedDestroys.Count; i++)
            if (delayedDestroys[i].Due <= Time.Seconds && MarkPendingDestroy(delayedDestroys[i].What))
                pendingDestroys.Add(delayedDestroys[i].What);
        delayedDestroys.RemoveAll(static entry => entry.Due <= Time.Seconds);
    }

    public static void DestroyPending()
    {
        for (var i = 0; i < pendingDestroys.Count; i++)
            if (pendingDestroys[i] is SceneObject o) DestroyNow(o);
            else DestroyNow((Component)pendingDestroys[i]);
        pendingDestroys.Clear();
    }

    public static void DestroyNow(SceneObject root)
    {
        if (root.IsDestroyed) return;
        root.IsPendingDestroy = true;
        foreach (var component in FindUndestroyed(root)) Disable(component);
        // Objects that are created below this one from now on inherit the inactive state, so their components never run.
        foreach (var o in root.DescendantsAndSelf()) o.ActiveInTree = false;
        // Callbacks may add components, so repeat this until all are destroyed.
        while (FindUndestroyed(root) is { Count: > 0 } components)
            foreach (var component in components) FinishDestroy(component);
        foreach (var o in root.DescendantsAndSelf()) o.IsDestroyed = true;
        root.Detach();
    }

    static List<Component> FindUndestroyed(SceneObject root)
    {
        var found = new List<Component>();
        foreach (var o in root.DescendantsAndSelf())
            foreach (var component in o.Components)
                if ((component.State & ComponentState.Destroyed) == 0) found.Add(component);
        return found;
    }

    static void DestroyNow(Component component)
    {
        Disable(component);
        FinishDestroy(component);
        component.Obj.Remove(component);
    }

    static void Disable(Component component)
    {
        if ((component.State & ComponentState.EnabledInTree) == 0) return;
        component.State &= ~ComponentState.EnabledInTree;
        component.StopRoutines();
        ListeningExtensions.End(component, static subscription => subscription.WhileEnabled);
        Call(component, nameof(Component.WhenDisabled), static c => c.WhenDisabled());
    }

    static void FinishDestroy(Component component)
    {
        if ((component.State & ComponentState.Destroyed) != 0) return;
        component.State |= ComponentState.Destroyed;
        // A callback may have enabled the component again, so disable it once more.
        Disable(component);
        component.StopListening();
        if ((component.State & ComponentState.Created) != 0)
            Call(component, nameof(Component.WhenDestroyed), static c => c.WhenDestroyed());
    }

    public static void Reset()
    {
        frameCallbacks.Clear();
        animateCallbacks.Clear();
        lateFrameCallbacks.Clear();
        componentsToStart.Clear();
        delayedDestroys.Clear();
        pendingDestroys.Clear();
    }
}
