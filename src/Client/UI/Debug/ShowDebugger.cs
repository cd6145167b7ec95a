using Engine;

namespace Client;

/// <summary>Opens the developers' menu after a run of quick taps on its element.</summary>
public sealed class ShowDebugger : Component
{
    /// <summary>The longest time between two taps of a run, in seconds.</summary>
    public float myClickDelta = 0.4f;

    int myInvokeTimes, myTimes;
    double myLastClick;

    protected override void WhenStarted()
    {
        myInvokeTimes = DebugSettings.Taps;
        if (myInvokeTimes > 0) UGUIEventListener.Get(Obj).onClick += Count;
    }

    /// <summary>The first tap only begins the run.</summary>
    void Count(SceneObject element)
    {
        var isOfRun = Time.Seconds - myLastClick <= myClickDelta;
        myTimes = isOfRun ? myTimes + 1 : 0;
        if (myTimes >= myInvokeTimes) GmDebugger.Show();
        myLastClick = Time.Seconds;
    }
}
