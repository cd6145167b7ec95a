using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Engine;

public static class ComponentExtensions
{
    /// <summary>
    /// Whether a reference still stands for something: not none, and neither destroyed nor about to be. The only test for
    /// existence; it works on any reference, interfaces included.
    /// </summary>
    public static bool IsAlive([NotNullWhen(true)] this object? thing) => thing switch
    {
        null => false,
        Component c => (c.State & (ComponentState.PendingDestroy | ComponentState.Destroyed)) == 0 && c.Obj is { } obj && !obj.IsPendingDestroyInTree,
        SceneObject o => !o.IsPendingDestroyInTree,
        _ => true,
    };

    /// <summary>The reference itself, or none when what it stood for is gone.</summary>
    public static T? OrNull<T>(this T? thing) where T : class => thing.IsAlive() ? thing : null;

    /// <summary>Does something once some seconds are over, unless the routine is stopped or ends with its component before.</summary>
    public static Routine After(this Component component, float seconds, Action work)
    {
        return component.Run(Steps());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(seconds);
            work();
        }
    }

    /// <summary>Ends all routines that the component runs.</summary>
    public static void StopRoutines(this Component component)
    {
        if (component.Routines is not { } routines) return;
        component.Routines = null;
        foreach (var routine in routines) routine.Stop();
    }

    /// <summary>Whether the component is enabled and its object active in the tree.</summary>
    public static bool IsEnabledInTree(this Component component) =>
        component.Enabled && component.Obj is { ActiveInTree: true } && (component.State & ComponentState.Destroyed) == 0;

    /// <summary>Destroys only this component, at the end of the frame or after some seconds.</summary>
    public static void Destroy(this Component component, float delay = 0) => ComponentLifecycle.ScheduleDestroy(component, delay);
}
