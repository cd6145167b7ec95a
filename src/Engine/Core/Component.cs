using System.Collections;

namespace Engine;

/// <summary>
/// A behaviour of a scene object. It has few members of its own, so that the names of the game stay free; what else can be
/// done with a component stands in <see cref="ComponentExtensions"/> and on <see cref="Obj"/>.
/// </summary>
/// <remarks>
/// The steps of its life: created, enabled, started, then each frame and late each frame, disabled, destroyed.
/// All components of a scene or a copy are created before any is enabled, and enabled before any is started.
/// One that fails is logged and stops nothing else in the frame.
/// Routines and what it hears by <see cref="ListeningExtensions.Listen"/> end with it.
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

    /// <summary>The object that carries this component.</summary>
    public SceneObject Obj { get; internal set; } = null!;

    /// <summary>Whether the component takes part when its object is active. A change acts at once.</summary>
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
    /// Runs steps that can wait: <c>yield return null</c> waits for the next frame; or yield a <see cref="Wait"/> or another
    /// routine. The first step runs at once. The routine ends when the component is disabled or its object deactivated or destroyed;
    /// on a component that is not in play it doesn't begin.
    /// </summary>
    public Routine Run(IEnumerator steps) => Routine.Start(this, steps);

    protected internal virtual void WhenCreated() { }
    protected internal virtual void WhenEnabled() { }
    protected internal virtual void WhenStarted() { }
    protected internal virtual void EachFrame() { }
    protected internal virtual void LateFrame() { }
    protected internal virtual void WhenDisabled() { }
    protected internal virtual void WhenDestroyed() { }

    /// <summary>After the updates and before the late ones: animators pose their objects.</summary>
    internal virtual void Animate() { }
}

[Flags]
enum ComponentState : byte
{
    None = 0,
    Created = 1,
    /// <summary>Enabled on an active object, and told so.</summary>
    EnabledInTree = 2,
    Started = 4,
    InFrameList = 8,
    InLateList = 16,
    InAnimateList = 32,
    PendingDestroy = 64,
    Destroyed = 128,
}
