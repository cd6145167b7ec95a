using Common;
using Engine;

namespace Client;

/// <summary>
/// Something that a lesson waits for. When it happens, the behaviours run that name it, and the events begin to wait that follow it.
/// </summary>
/// <remarks>
/// For whoever writes one or puts them into a scene:
/// <list type="number">
/// <item>An heir says in <see cref="StartImpl"/> what it waits for, and calls <see cref="Fire"/> when that comes. All else is here.</item>
/// <item>All behaviours of an event have run, in the order of the scene, before <see cref="Fire"/> comes back.</item>
/// <item>An event whose predecessor comes twice waits twice. What may happen only once is marked <see cref="myTriggerOnce"/>.</item>
/// <item>Nothing may keep a player: the event that ends a step is one that can also be skipped.</item>
/// </list>
/// </remarks>
public abstract class GuideEventBase : Component
{
    /// <summary>Without one it waits as soon as the own character is there.</summary>
    public GuideEventBase? myPreEvent;

    public bool myTriggerOnce;

    /// <summary>Seconds after its predecessor at which it comes in any case; 0 for never.</summary>
    public float myForceFireDelay;

    /// <summary>Seconds between what it has waited for and what it leads to.</summary>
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
        else this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), (MyCharacter? _, MyCharacter? now) =>
        {
            if (now == null) return;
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
        // One behaviour that fails must not end the lesson.
        SafeInvoke.Raise(OnFire, static listener => listener());
    }
}

/// <summary>One thing that a lesson does when its event comes.</summary>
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
