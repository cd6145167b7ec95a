using System.Collections;

namespace Engine;

/// <summary>
/// A behaviour attached to a scene object. The class has few members of its own, so that subclasses can use common names.
/// Further operations are in <see cref="ComponentExtensions"/> and on <see cref="Obj"/>.
/// </summary>
/// <remarks>
/// Life cycle: created, enabled, started, then updated and late-updated each frame, disabled, destroyed.
/// All components of a scene or a copy are created before any is enabled, and enabled before any is started.
/// A callback that throws is logged and doesn't stop anything else in the frame.
/// Routines end with the component, and so do subscriptions made with <see cref="ListeningExtensions.Listen"/>.
/// </remarks>
public abstract class Component
{
    internal readonly ComponentClass Class;
    internal ComponentState State;
    internal List<Routine>? Routines;
    internal List<Subscription>? Subscriptions;
    internal bool IsBeingEnabled;
    bool enabled = true;

    protected Component() => Class = ComponentClass.Of(GetType());

    /// <summary>The object that the component is attached to.</summary>
    public SceneObject Obj { get; internal set; } = null!;

    /// <summary>Whether the component runs while its object is active. Changes take effect immediately.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (Obj is { ActiveInTree: true }) ComponentLifecycle.Refresh(this);
        }
    }

    /// <summary>
    /// Runs a sequence of steps that can wait: <c>yield return null</c> waits for the next frame, and a <see cref="Wait"/> or another
    /// routine can be yielded as well. The first step runs immediately. The routine ends when the component is disabled or its object is
    /// deactivated or destroyed. It doesn't start if the component is disabled or its object inactive.
    /// </summary>
    public Routine Run(IEnumerator steps) => Routine.Start(this, steps);

    protected internal virtual void WhenCreated() { }
    protected internal virtual void WhenEnabled() { }
    protected internal virtual void WhenStarted() { }
    protected internal virtual void EachFrame() { }
    protected internal virtual void LateFrame() { }
    protected internal virtual void WhenDisabled() { }
    protected internal virtual void WhenDestroyed() { }

    /// <summary>Called between the normal and the late updates. Animators pose their objects here.</summary>
    internal virtual void Animate() { }
}

[Flags]
enum ComponentState : byte
{
    None = 0,
    Created = 1,
    /// <summary>Enabled on an active object. Set just before <see cref="Component.WhenEnabled"/> is called.</summary>
    EnabledInTree = 2,
    Started = 4,
    InFrameList = 8,
    InLateList = 16,
    InAnimateList = 32,
    PendingDestroy = 64,
    Destroyed = 128,
}
