namespace Engine;

/// <summary>
/// The components that implement one of the callbacks of a frame, in call order. Components added during a pass are first called in the
/// next one. Disabled components are removed when the pass reaches them.
/// </summary>
/// <param name="listFlag">The flag set on components that are in the list.</param>
/// <param name="beforeStart">Whether the step is also called on components that haven't been started yet.</param>
sealed class CallbackList(
    ComponentState listFlag, Func<ComponentClass, int> getOrder, string step, Action<Component> call, bool beforeStart = false)
{
    readonly List<Component> components = [], addedComponents = [];

    public void Add(Component component)
    {
        if ((component.State & listFlag) != 0) return;
        component.State |= listFlag;
        addedComponents.Add(component);
    }

    public void CallAll()
    {
        foreach (var component in addedComponents) Insert(component);
        addedComponents.Clear();

        var kept = 0;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if ((component.State & ComponentState.EnabledInTree) == 0)
            {
                component.State &= ~listFlag;
                continue;
            }
            components[kept] = component;
            kept++;
            if (!beforeStart && (component.State & ComponentState.Started) == 0) continue;
            try { call(component); }
            catch (Exception error) { ComponentLifecycle.LogFailure(component, step, error); }
        }
        components.RemoveRange(kept, components.Count - kept);
    }

    public void Clear()
    {
        components.Clear();
        addedComponents.Clear();
    }

    void Insert(Component component)
    {
        var order = getOrder(component.Class);
        var index = components.Count;
        while (index > 0 && getOrder(components[index - 1].Class) > order) index--;
        components.Insert(index, component);
    }
}
