/*
 * Drives components from creation to destruction, with State flags deciding which callbacks may
 * still run. RefreshTree works out which objects have become active or inactive and passes their
 * components to Create and Refresh; Refresh puts them into the start queue and the lists called
 * each frame, or sends them to Leave. Destruction is deferred: Doom queues a target, DoomDue
 * queues those whose delay has passed, and EndDoomed ends them through Leave and Bury. The queues
 * are static, so they last until Reset.
 */
namespace Engine;

/// <summary>Leads components through the steps of their lives.</summary>
static class Life
{
    static readonly CallList frames = new(ComponentState.InFrameList, c => c.StartOrder, nameof(Component.EachFrame), c => c.EachFrame());

    /// <summary>What came into play in this frame is drawn in it, so it is posed before it is started.</summary>
    static readonly CallList animating =
        new(ComponentState.InAnimateList, _ => 0, nameof(Component.Animate), c => c.Animate(), beforeStart: true);

    static readonly CallList late = new(ComponentState.InLateList, c => c.LateOrder, nameof(Component.LateFrame), c => c.LateFrame());

    /// <summary>
    /// Can hold a component twice if it left play and came back before its start; the Started flag
    /// makes StartAll skip the second entry.
    /// </summary>
    static readonly List<Component> toStart = [];
    static readonly List<(double Due, object What)> later = [];
    static readonly List<object> doomed = [];
    static List<Component>? spareList;

    public static void Report(Component component, string step, Exception error) =>
        Loop.Log.Error($"{component.GetType().Name}.{step} failed on {component.Obj?.Path}: {error}");

    // ---- coming into play and leaving it

    /// <summary>Brings an object and all below it to what their active flags say.</summary>
    public static void RefreshTree(SceneObject root)
    {
        if (root.Ended) return;
        // Callbacks may switch others on or off, so each walk has a list of its own.
        var changed = Interlocked.Exchange(ref spareList, null) ?? [];
        Mark(root, root.Parent?.ActiveInTree ?? !root.IsTemplate);
        // Creates the whole batch before enabling any of it, so WhenEnabled can rely on the
        // WhenCreated of other components that became active with it.
        foreach (var component in changed) Create(component);
        foreach (var component in changed) Refresh(component);
        changed.Clear();
        spareList = changed;

        void Mark(SceneObject o, bool activeAbove)
        {
            var active = activeAbove && o.Active;
            // An unchanged object ends the walk here: its children take only this value from
            // above, so nothing changes for them.
            if (o.ActiveInTree == active) return;
            o.ActiveInTree = active;
            foreach (var component in o.Components) changed.Add(component);
            foreach (var child in o.Children) Mark(child, active);
        }
    }

    public static void Refresh(Component component)
    {
        Create(component);
        var inPlay = component.IsInPlay();
        if (inPlay == ((component.State & ComponentState.InPlay) != 0)) return;
        if (!inPlay)
        {
            Leave(component);
            return;
        }
        // Set before the callback, so that a nested Refresh from WhenEnabled returns early instead
        // of enabling the component twice.
        component.State |= ComponentState.InPlay;
        if ((component.State & ComponentState.Started) == 0) toStart.Add(component);
        if (component.Class.Frames) frames.Add(component);
        if (component.Class.Animates) animating.Add(component);
        if (component.Class.LateFrames) late.Add(component);
        component.BeingEnabled = true;
        Call(component, nameof(Component.WhenEnabled), static c => c.WhenEnabled());
        component.BeingEnabled = false;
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
        catch (Exception error) { Report(component, step, error); }
    }

    // ---- the steps of a frame

    /// <summary>Starts what has come into play, lower orders first; then what that brought into play.</summary>
    public static void StartAll()
    {
        while (toStart.Count > 0)
        {
            // Takes a copy because WhenStarted may enable more components, which then wait in the
            // emptied list for the next pass. The sort is stable: orders 0, -5, 0 run as -5, then
            // both zeros as they were added.
            var now = toStart.OrderBy(component => component.Class.StartOrder).ToArray();
            toStart.Clear();
            foreach (var component in now)
            {
                // One that has left play again is started when it comes back.
                if ((component.State & (ComponentState.InPlay | ComponentState.Started)) != ComponentState.InPlay) continue;
                component.State |= ComponentState.Started;
                Call(component, nameof(Component.WhenStarted), static c => c.WhenStarted());
            }
        }
    }

    public static void CallFrames() => frames.CallAll();
    public static void CallAnimating() => animating.CallAll();
    public static void CallLate() => late.CallAll();

    // ---- the end

    public static void Doom(object what, float delay)
    {
        // A delayed target is marked only when due: at 10 seconds with a delay of 2.5, it waits
        // until 12.5. Without a positive delay it is queued at once.
        if (delay > 0) later.Add((Time.Seconds + delay, what));
        else if (MarkDoomed(what)) doomed.Add(what);
    }

    /// <summary>
    /// Returns false for a target that is already marked, which keeps it from being queued twice.
    /// </summary>
    static bool MarkDoomed(object what)
    {
        switch (what)
        {
            case SceneObject { DoomedItself: false } o:
                o.DoomedItself = true;
                return true;
            case Component c when (c.State & (ComponentState.Doomed | ComponentState.Destroyed)) == 0:
                c.State |= ComponentState.Doomed;
                return true;
            default: return false;
        }
    }

    /// <summary>Dooms what has waited for its end long enough.</summary>
    public static void DoomDue()
    {
        for (var i = 0; i < later.Count; i++)
            if (later[i].Due <= Time.Seconds && MarkDoomed(later[i].What)) doomed.Add(later[i].What);
        later.RemoveAll(static entry => entry.Due <= Time.Seconds);
    }

    public static void EndDoomed()
    {
        // Count is read again on each pass, so whatever a callback dooms without delay still ends
        // in this run; foreach would throw when the list grows.
        for (var i = 0; i < doomed.Count; i++)
            if (doomed[i] is SceneObject o) End(o);
            else End((Component)doomed[i]);
        doomed.Clear();
    }

    public static void End(SceneObject root)
    {
        if (root.Ended) return;
        root.DoomedItself = true;
        // Takes the whole tree out of play first, so its WhenDisabled callbacks come before the
        // WhenDestroyed calls below.
        foreach (var component in Unburied(root)) Leave(component);
        // What is still put below it from here on never begins to live.
        foreach (var o in root.Tree()) o.ActiveInTree = false;
        // What somebody's last word has brought there ends, too.
        while (Unburied(root) is { Count: > 0 } components)
            foreach (var component in components) Bury(component);
        foreach (var o in root.Tree()) o.Ended = true;
        root.Detach();
    }

    static List<Component> Unburied(SceneObject root)
    {
        var found = new List<Component>();
        foreach (var o in root.Tree())
            foreach (var component in o.Components)
                if ((component.State & ComponentState.Destroyed) == 0) found.Add(component);
        return found;
    }

    static void End(Component component)
    {
        Leave(component);
        Bury(component);
        component.Obj.Remove(component);
    }

    static void Leave(Component component)
    {
        if ((component.State & ComponentState.InPlay) == 0) return;
        // Cleared first, so a nested call returns at once. Routines and subscriptions tied to
        // being enabled have ended by the time WhenDisabled runs.
        component.State &= ~ComponentState.InPlay;
        component.StopRoutines();
        Listening.End(component, static subscription => subscription.WhileEnabled);
        Call(component, nameof(Component.WhenDisabled), static c => c.WhenDisabled());
    }

    static void Bury(Component component)
    {
        if ((component.State & ComponentState.Destroyed) != 0) return;
        // Set before the callbacks, so a nested Bury does nothing and Create refuses the component
        // from now on.
        component.State |= ComponentState.Destroyed;
        // Somebody may have switched it on again meanwhile.
        Leave(component);
        component.StopListening();
        // A component whose object was never active got no WhenCreated, so it gets no
        // WhenDestroyed either.
        if ((component.State & ComponentState.Created) != 0)
            Call(component, nameof(Component.WhenDestroyed), static c => c.WhenDestroyed());
    }

    public static void Reset()
    {
        frames.Clear();
        animating.Clear();
        late.Clear();
        // Entries in these three lists are simply dropped: nothing is started or destroyed, and
        // the targets keep their flags.
        toStart.Clear();
        later.Clear();
        doomed.Clear();
    }
}
