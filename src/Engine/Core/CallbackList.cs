namespace Engine;

/// <summary>
/// Calls one step of the frame on all components that implement it, in their order. Components added during a pass are first
/// called in the next one. Disabled components are removed when the pass reaches them.
/// </summary>
/// <param name="listed">The flag set on components that are in the list.</param>
/// <param name="beforeStart">Whether the step is also called on components that haven't been started yet.</param>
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
        var index = list.Count;
        while (index > 0 && orderOf(list[index - 1].Class) > order) index--;
        list.Insert(index, component);
    }
}
