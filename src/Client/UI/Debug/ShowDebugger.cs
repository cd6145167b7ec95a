using Engine;

namespace Client;

/// <summary>Element that opens the debug menu after a series of quick taps.</summary>
public sealed class ShowDebugger : Component
{
    /// <summary>Longest time between two taps of a series, in seconds.</summary>
    public float myClickDelta = 0.4f;

    int myInvokeTimes, myTimes;
    double myLastClick;

    protected override void WhenStarted()
    {
        myInvokeTimes = DebugSettings.MenuTaps;
        if (myInvokeTimes > 0) UGUIEventListener.Get(Obj).onClick += CountTap;
    }

    /// <summary>Counts the taps of a series, except for the first, and opens the menu when there are enough.</summary>
    void CountTap(SceneObject element)
    {
        var isInSeries = Time.Seconds - myLastClick <= myClickDelta;
        myTimes = isInSeries ? myTimes + 1 : 0;
        if (myTimes >= myInvokeTimes) GmDebugger.Show();
        myLastClick = Time.Seconds;
    }
}
