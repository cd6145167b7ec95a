using System.Collections;
using Engine;

namespace Client;

/// <summary>Plays an animation state once.</summary>
public class AnimationTrigger : AnimatorTrigger
{
    AnimatorCulling myPreMode;
    float fastForward;
    bool myIsBreak = true;

    public string myStateName = "";

    /// <summary>In seconds; negative for the default time.</summary>
    public float myTransitionTime = -1;

    /// <summary>Seconds skipped at the start of the state.</summary>
    public float myFastForwardTime;
    public bool myUseWeaponPostfix = true;
    public int myLayer;

    /// <summary>Animates the object even while it is out of view.</summary>
    public bool myForcePlay;

    /// <summary>The state that follows if this one is interrupted.</summary>
    public string myAnimatorDefAnim = "idle";
    public bool myMutex = true;

    public void OnTriggerFastForward(float seconds) => fastForward += seconds;

    public virtual void OnTriggerStart()
    {
        Register(myMutex);
        if (myParam?.GetValueOrDefault(EffectParams.FastForwardTime) is float and > 0 and var given) myFastForwardTime = given;
        if (!FindAnimator()) return;
        Play(myStateName, myUseWeaponPostfix, myTransitionTime, myLayer, myFastForwardTime + fastForward * SpeedScale);
        myPreMode = myAnimator!.Culling;
        if (myForcePlay) myAnimator.Culling = AnimatorCulling.Always;
        ApplySpeed();
        myAnimator.Evaluate(0);
        var isFading = myTransitionTime != 0 && myAnimator.IsFading(myLayer);
        var state = isFading ? myAnimator.GetNextState(myLayer) : myAnimator.GetCurrentState(myLayer);
        Run(EndAfter(state.Length / SpeedScale));
    }

    IEnumerator EndAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        myIsBreak = false;
        EndAndDestroy();
    }

    public virtual void OnTriggerEnd()
    {
        this.StopRoutines();
        var successor = Unregister(myMutex);
        if (!myAnimator.IsAlive()) return;
        myAnimator.Culling = myPreMode;
        RestoreSpeed();
        if (myIsBreak) ReturnToState(myAnimatorDefAnim, myUseWeaponPostfix, myLayer, successor);
    }
}
