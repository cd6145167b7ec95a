using Engine;

namespace Client;

/// <summary>Base class for the steps of a guide. A step shows something, and closes when the player has done what it asks for.</summary>
public abstract class UIGuideBehaviour : Component
{
    int myRunCount;
    bool myRunning;

    /// <summary>Event that runs or cancels the step.</summary>
    public UIGuideEvent? myEvent;
    public UIGuideCondition? myCondition;

    /// <summary>How many times the event can run the step; 0 for no limit.</summary>
    public int myRunTimes;
    public float myDelay;

    public event Action<UIGuideBehaviour>? OnClose;

    protected override void WhenCreated()
    {
        if (myEvent == null) return;
        myEvent.OnFire += Do;
        myEvent.OnCancel += Cancel;
    }

    protected override void WhenDestroyed() => Close();

    public void Do()
    {
        if (myRunning) return;
        myRunning = true;
        myRunCount++;
        var isLastTime = myRunTimes > 0 && myRunCount >= myRunTimes;
        if (isLastTime && myEvent != null) myEvent.OnFire -= Do;
        if (myCondition?.Check == false) Close();
        else if (myDelay > 0) this.After(myDelay, DoImpl);
        else DoImpl();
    }

    /// <summary>Marks the step as run without showing anything.</summary>
    public void Cancel()
    {
        if (myRunning) return;
        myRunning = true;
        myRunCount++;
        Close();
    }

    protected abstract void DoImpl();

    public virtual void Close()
    {
        if (!myRunning) return;
        myRunning = false;
        OnClose?.Invoke(this);
    }
}
