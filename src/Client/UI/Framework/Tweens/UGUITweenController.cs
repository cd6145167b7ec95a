using Engine;

namespace Client;

/// <summary>Controller that plays a tween for some time and then resets it, for example to make an element blink.</summary>
public sealed class UGUITweenController : Component
{
    public UGUITweener myTweener;

    /// <summary>Duration in seconds; 0 plays the tween until <see cref="EndPlay"/> is called.</summary>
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
