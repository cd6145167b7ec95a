using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Engine;

public static class ComponentExtensions
{
    /// <summary>
    /// Whether a reference is not null, and its component and object are neither destroyed nor about to be at the end of the frame. Use
    /// this instead of a null check; it works on any reference, including interfaces.
    /// </summary>
    public static bool IsAlive([NotNullWhen(true)] this object? thing) => thing switch
    {
        null => false,
        Component c => (c.State & (ComponentState.PendingDestroy | ComponentState.Destroyed)) == 0
            && c.Obj is { } obj && !obj.IsPendingDestroyInTree,
        SceneObject o => !o.IsPendingDestroyInTree,
        _ => true,
    };

    /// <summary>Returns the reference, or null if it is no longer alive.</summary>
    public static T? OrNull<T>(this T? thing) where T : class => thing.IsAlive() ? thing : null;

    /// <summary>Runs an action after a delay, unless the routine is stopped or the component is disabled first.</summary>
    public static Routine After(this Component component, float seconds, Action action)
    {
        return component.Run(Steps());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(seconds);
            action();
        }
    }

    public static void StopRoutines(this Component component)
    {
        if (component.Routines is not { } routines) return;
        component.Routines = null;
        foreach (var routine in routines) routine.Stop();
    }

    /// <summary>Whether the component is enabled and its object is active in the tree.</summary>
    public static bool IsEnabledInTree(this Component component) =>
        component.Enabled && component.Obj is { ActiveInTree: true } && (component.State & ComponentState.Destroyed) == 0;

    /// <summary>Destroys the component but not its object, at the end of the frame or after a delay in seconds.</summary>
    public static void Destroy(this Component component, float delay = 0) => ComponentLifecycle.ScheduleDestroy(component, delay);
}
