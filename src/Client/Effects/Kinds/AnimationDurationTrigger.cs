using Engine;

namespace Client;

/// <summary>Plays a state, sets a parameter of the animator, or both, for as long as the effect lasts.</summary>
public sealed class AnimationDurationTrigger : AnimatorTrigger
{
    public string myStateName = "", myParameterName = "";

    /// <summary>In seconds; negative for the default time.</summary>
    public float myTransitionTime = -1;

    /// <summary>Seconds skipped at the start of the state.</summary>
    public float myFastForwardTime;
    public bool myUseWeaponPostfix = true;
    public int myLayer;

    /// <summary>The state that follows at the end.</summary>
    public string myAnimatorDefAnim = "";
    public bool myMutex = true;
    bool isEnding;

    public void OnTriggerStart()
    {
        Register(myMutex);
        if (!FindAnimator()) return;
        myAnimator!.SetBool(myParameterName, true);
        if (myStateName != "") Play(myStateName, myUseWeaponPostfix, myTransitionTime, myLayer, myFastForwardTime);
        if (myTransitionTime == 0) myAnimator.Evaluate(0.02f);
        ApplySpeed();
    }

    public void OnTriggerFadeout(float seconds) => isEnding = true;

    /// <summary>Resumes the state after another animation, for example when a character stops that has walked with a raised lid.</summary>
    protected override void EachFrame()
    {
        if (isEnding || myStateName == "" || myLayer != 0 || mySourceCharacter is not { myAnimationController.IsIdle: true }) return;
        Play(myStateName, myUseWeaponPostfix, myTransitionTime, myLayer, 0);
    }

    public void OnTriggerEnd()
    {
        var successor = Unregister(myMutex);
        if (!myAnimator.IsAlive()) return;
        RestoreSpeed();
        if ((successor as AnimationDurationTrigger)?.myParameterName != myParameterName) myAnimator.SetBool(myParameterName, false);
        ReturnToState(myAnimatorDefAnim, myUseWeaponPostfix, myLayer, successor);
    }
}
