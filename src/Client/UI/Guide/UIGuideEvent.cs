using Engine;

namespace Client;

/// <summary>
/// Base class for events that run the steps of a guide when the interface reaches a certain state. If a condition isn't met, they cancel
/// the steps instead.
/// </summary>
public abstract class UIGuideEvent : Component
{
    int myFireCount;

    public UIGuideCondition? myCondition;

    /// <summary>How many times the event can fire; 0 for no limit.</summary>
    public int myFireTimes;

    public event Action? OnFire, OnCancel;

    protected override void WhenStarted()
    {
        if (myCondition?.Check != false) StartImpl();
        else OnCancel?.Invoke();
    }

    protected abstract void StartImpl();

    /// <summary>Fires in the next frame, because elements that have just appeared may not be fully set up yet.</summary>
    protected void FireNextFrame() => this.After(0, Fire);

    void Fire()
    {
        myFireCount++;
        if (myFireTimes > 0 && myFireCount >= myFireTimes) this.Destroy();
        OnFire?.Invoke();
    }
}
