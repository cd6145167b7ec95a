using Common;
using Engine;

namespace Client;

/// <summary>
/// An event that a tutorial waits for. When it fires, the behaviours attached to it run, and the events that follow it start waiting.
/// </summary>
/// <remarks>
/// Rules for implementing an event and for placing it in a scene:
/// <list type="number">
/// <item>A subclass starts waiting in <see cref="StartImpl"/> and calls <see cref="Fire"/> when the event happens.</item>
/// <item>Unless there is a fire delay, all behaviours of the event have run, in scene order, when <see cref="Fire"/> returns.</item>
/// <item>If the preceding event fires twice, this one waits twice. Set <see cref="myTriggerOnce"/> if it must fire only once.</item>
/// <item>
/// The player must never get stuck. If a step takes too long, the player can skip it, which fires its last event. Everything that
/// follows must work even though the event's condition was never met.
/// </item>
/// </list>
/// </remarks>
public abstract class GuideEventBase : Component
{
    /// <summary>The preceding event. If null, this event starts waiting as soon as the player's character exists.</summary>
    public GuideEventBase? myPreEvent;

    public bool myTriggerOnce;

    /// <summary>The event fires this many seconds after the preceding event, even if its condition isn't met; 0 to wait forever.</summary>
    public float myForceFireDelay;

    /// <summary>Seconds between the awaited condition and the reaction to it.</summary>
    public float myFireDelay;

    public event Action? OnFire;

    public int myTriggerTimes { get; private set; }

    protected override void WhenCreated()
    {
        if (myPreEvent != null) this.Listen(myPreEvent, nameof(OnFire), Arm);
    }

    protected override void WhenStarted()
    {
        if (myPreEvent != null) return;
        if (MeManager.MainCharacterEntity != null || MeManager.MainObserveCharacterEntity != null) StartImpl();
        else this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), (MyCharacter? _, MyCharacter? character) =>
        {
            if (character == null) return;
            this.StopListening(MeManager.Instance);
            StartImpl();
        });
    }

    void Arm()
    {
        if (myForceFireDelay > 0) this.After(myForceFireDelay, Fire);
        StartImpl();
    }

    protected virtual void StartImpl() { }

    public void Fire()
    {
        if (myTriggerOnce && myTriggerTimes > 0) return;
        myTriggerTimes++;
        if (myFireDelay > 0) this.After(myFireDelay, Raise);
        else Raise();
    }

    void Raise()
    {
        LogUtils.Info($"Event Fire +{Obj.Name}");
        // A failing behaviour must not stop the tutorial.
        SafeInvoke.Raise(OnFire, static listener => listener());
    }
}

/// <summary>An action that a tutorial performs when an event fires.</summary>
public abstract class GuideBehaviourBase : Component
{
    public GuideEventBase myEvent;

    protected override void WhenCreated() => this.Listen(myEvent, nameof(myEvent.OnFire), DoBehaviour);

    public void DoBehaviour()
    {
        LogUtils.Info($"Behaviour Start : {Obj.Name}");
        DoBehaviourImpl();
    }

    protected abstract void DoBehaviourImpl();
}
