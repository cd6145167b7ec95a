using Engine;

namespace Client;

/// <summary>Plays a tween for some seconds and then puts it back to its start: an element that blinks for a while.</summary>
public sealed class UGUITweenController : Component
{
    public UGUITweener myTweener;

    /// <summary>0 plays it until somebody stops it.</summary>
    public float myPlayTime;

    public void BeginPlay()
    {
        myTweener.Enabled = true;
        myTweener.ResetToBeginning();
        myTweener.PlayForward();
        if (myPlayTime <= 0) return;
        this.StopRoutines();
        this.After(myPlayTime, EndPlay);
    }

    public void EndPlay()
    {
        myTweener.Enabled = false;
        myTweener.ResetToBeginning();
    }
}
