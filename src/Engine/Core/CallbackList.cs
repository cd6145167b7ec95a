namespace Engine;

/// <summary>
/// The components that a step of the frame calls, in their order. Those that come while the list is walked wait for the next
/// walk; those that have left play drop out when they are met.
/// </summary>
/// <param name="listed">Marks the components that are in the list.</param>
/// <param name="beforeStart">Whether the step also concerns those that haven't been started.</param>
sealed class CallbackList(
    ComponentState listed, Func<ComponentClass, int> orderOf, string step, Action<Component> call, bool beforeStart = false)
{
    readonly List<Component> list = [], pending = [];

    public void Add(Component component)
    {
        if ((component.State & listed) != 0) return;
        component.State |= listed;
        pending.Add(component);
    }

    public void CallAll()
    {
        foreach (var component in pending) Insert(component);
        pending.Clear();

        var kept = 0;
        for (var i = 0; i < list.Count; i++)
        {
            var component = list[i];
            if ((component.State & ComponentState.EnabledInTree) == 0)
            {
                component.State &= ~listed;
                continue;
            }
            list[kept] = component;
            kept++;
            if (!beforeStart && (component.State & ComponentState.Started) == 0) continue;
            try { call(component); }
            catch (Exception error) { ComponentLifecycle.LogFailure(component, step, error); }
        }
        list.RemoveRange(kept, list.Count - kept);
    }

    public void Clear()
    {
        list.Clear();
        pending.Clear();
    }

    void Insert(Component component)
    {
        var order = orderOf(component.Class);
        var at = list.Count;
        while (at > 0 && orderOf(list[at - 1].Class) > order) at--;
        list.Insert(at, component);
    }
}
