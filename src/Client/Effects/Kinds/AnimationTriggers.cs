using System.Collections;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Controls the animator of the effect's source. State names of characters are adapted to their current posture. Only one exclusive trigger
/// runs on each object: a new one ends the previous one, which then leaves the animator alone.
/// </summary>
public abstract class AnimatorTrigger : BaseTrigger
{
    protected const float DefaultFadeSeconds = AnimationController.DEF_TRANSITION_TIME;

    static readonly Type kind = typeof(AnimationTrigger);

    float speedFactor = 1;
    string playedState = "";
    int? playedLayer;

    protected Animator? myAnimator { get; private set; }

    protected bool FindAnimator()
    {
        myAnimator = mySourceCharacter is { } character ? character.myAnimationController.myAnimator
            : (mySource.Get<MyGameObject>() as IAnimatorObject)?.GetAnimator() ?? mySource.Get<Animator>();
        if (myAnimator == null) EndAndDestroy();
        else if (mySourceCharacter == null) myAnimator.Enabled = true;
        return myAnimator != null;
    }

    protected void Play(string state, bool inPosture, float fade, int layer, float startSeconds)
    {
        var controller = mySourceCharacter?.myAnimationController;
        playedState = inPosture && controller != null ? controller.AnimName(state) : state;
        playedLayer = layer;
        if (controller != null) controller.CrossFade(playedState, fade, layer, startSeconds);
        else myAnimator!.CrossFade(playedState, fade < 0 ? DefaultFadeSeconds : fade, layer, startSeconds);
    }

    /// <summary>
    /// Returns to a state, unless another animation has started meanwhile: a toy that is knocked out while stunned must not stand up again.
    /// </summary>
    /// <param name="successor">
    /// The trigger that has taken over, if any. If it plays on another layer, this layer still has to return.
    /// </param>
    protected void ReturnToState(string state, bool inPosture, int layer, AnimatorTrigger? successor)
    {
        if (state == "" || successor?.playedLayer == layer) return;
        var currentState = myAnimator!.IsFading(layer) ? myAnimator.GetNextState(layer) : myAnimator.GetCurrentState(layer);
        if (playedState != "" && currentState.Name != playedState) return;
        var isPosed = inPosture && layer == 0 && state == "idle";
        if (isPosed && mySourceCharacter is { } character) state = character.myAnimationController.AnimName(state);
        if (myAnimator.HasState(state, layer)) myAnimator.CrossFade(state, DefaultFadeSeconds, layer);
    }

    protected void ApplySpeed()
    {
        speedFactor = MathF.Max(SpeedScale, 0.01f);
        myAnimator!.Speed *= speedFactor;
    }

    protected void RestoreSpeed()
    {
        // Another effect may have changed the speed too, so it isn't simply reset to 1.
        if (myAnimator.IsAlive()) myAnimator.Speed /= speedFactor;
        speedFactor = 1;
    }

    protected void Register(bool isExclusive)
    {
        if (isExclusive) TriggerManager.Instance?.NotifyStartObjectMutexTrigger(this, kind);
    }

    /// <returns>The trigger that has taken over while this one faded out, if any.</returns>
    protected AnimatorTrigger? Unregister(bool isExclusive)
    {
        if (!isExclusive || TriggerManager.Instance is not { } manager) return null;
        var running = manager.GetObjectMutexTrigger(this, kind);
        manager.NotifyEndObjectMutexTrigger(this, kind);
        return running == this ? null : running as AnimatorTrigger;
    }
}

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
        var state = myTransitionTime != 0 && myAnimator.IsFading(myLayer) ? myAnimator.GetNextState(myLayer) : myAnimator.GetCurrentState(myLayer);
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
