using System.Collections;
using System.Numerics;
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

    public void OnTriggerStart()
    {
        Register(myMutex);
        if (!FindAnimator()) return;
        myAnimator!.SetBool(myParameterName, true);
        if (myStateName != "") Play(myStateName, myUseWeaponPostfix, myTransitionTime, myLayer, myFastForwardTime);
        if (myTransitionTime == 0) myAnimator.Evaluate(0.02f);
        ApplySpeed();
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

/// <summary>Sets a parameter of the animator for as long as the effect lasts.</summary>
public sealed class AnimationParameterDurationTrigger : AnimatorTrigger
{
    public string myParameterName = "";
    public bool EnableOnStart = true;

    /// <summary>Also updates the character's posture.</summary>
    public bool UpdateWeaponPostfix;

    public void OnTriggerStart()
    {
        if (FindAnimator()) Set(EnableOnStart);
    }

    public void OnTriggerEnd()
    {
        if (myAnimator.IsAlive()) Set(false);
    }

    void Set(bool value)
    {
        myAnimator!.SetBool(myParameterName, value);
        if (UpdateWeaponPostfix) mySourceCharacter?.myAnimationController.UpdateWeaponPostfix();
    }
}

/// <summary>
/// Freezes the poses of both toys for a moment to give a hit its weight: the attacker immediately, while its weapon is at the point of
/// impact, and the target once it is squashed. Movement, time and input continue.
/// </summary>
public sealed class HitStopTrigger : BaseTrigger
{
    /// <summary>Seconds until the target is squashed.</summary>
    public float myDelay = 1.5f / 30;

    /// <summary>Duration of the freeze, in seconds.</summary>
    public float myTime = 0.055f;

    /// <summary>Attackers that are farther away don't freeze.</summary>
    public float myReach = 2.5f;

    protected override void WhenStarted()
    {
        if (mySourceCharacter is not { } target || !target.IsAlive()) return;
        Run(FreezePose(target, myDelay));
        if (myTargetCharacter is not { } attacker || !attacker.IsAlive()) return;
        if (Vector3.Distance(attacker.Obj.Position, target.Obj.Position) < myReach) Run(FreezePose(attacker, 0));
    }

    IEnumerator FreezePose(MyCharacter toy, float delay)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        SetAnimatorEnabled(toy, false);
        yield return Wait.Seconds(myTime);
        SetAnimatorEnabled(toy, true);
    }

    protected override void WhenDisabled()
    {
        SetAnimatorEnabled(mySourceCharacter, true);
        SetAnimatorEnabled(myTargetCharacter, true);
    }

    static void SetAnimatorEnabled(MyCharacter? toy, bool isEnabled)
    {
        if (toy.IsAlive()) toy.myAnimationController.myAnimator.Enabled = isEnabled;
    }
}
