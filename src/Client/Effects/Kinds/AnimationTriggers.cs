using System.Collections;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Moves the animator of the one whom the effect is for. A character's states are those of his present posture. Of the kinds that play
/// states one at a time runs on an object: its successor ends it, and then it leaves the animator alone.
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
    /// Returns to a state, unless something else has begun meanwhile: whoever is knocked out while he sees stars doesn't stand up again.
    /// </summary>
    /// <param name="successor">The one that has taken over, if any. If it moves only the arms, the legs still have to come back.</param>
    protected void ReturnToState(string state, bool inPosture, int layer, AnimatorTrigger? successor)
    {
        if (state == "" || successor?.playedLayer == layer) return;
        var now = myAnimator!.IsFading(layer) ? myAnimator.Next(layer) : myAnimator.Current(layer);
        if (playedState != "" && now.Name != playedState) return;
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
        // Another may have hurried it too.
        if (myAnimator.IsAlive()) myAnimator.Speed /= speedFactor;
        speedFactor = 1;
    }

    protected void Register(bool isExclusive)
    {
        if (isExclusive) TriggerManager.Instance?.NotifyStartObjectMutexTrigger(this, kind);
    }

    /// <returns>The one that has taken over while this one faded.</returns>
    protected AnimatorTrigger? Unregister(bool isExclusive)
    {
        if (!isExclusive || TriggerManager.Instance is not { } manager) return null;
        var running = manager.GetObjectMutexTrigger(this, kind);
        manager.NotifyEndObjectMutexTrigger(this, kind);
        return running == this ? null : running as AnimatorTrigger;
    }
}

/// <summary>Plays a state once.</summary>
public class AnimationTrigger : AnimatorTrigger
{
    AnimatorCulling myPreMode;
    float fastForward;
    bool myIsBreak = true;

    public string myStateName = "";

    /// <summary>Seconds; below 0 the usual time.</summary>
    public float myTransitionTime = -1;

    /// <summary>Seconds of the state that are left out.</summary>
    public float myFastForwardTime;
    public bool myUseWeaponPostfix = true;
    public int myLayer;

    /// <summary>Moves the object also while nobody sees it.</summary>
    public bool myForcePlay;

    /// <summary>Follows when the state is broken off.</summary>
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
        var state = myTransitionTime != 0 && myAnimator.IsFading(myLayer) ? myAnimator.Next(myLayer) : myAnimator.Current(myLayer);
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

    /// <summary>Seconds; below 0 the usual time.</summary>
    public float myTransitionTime = -1;

    /// <summary>Seconds of the state that are left out.</summary>
    public float myFastForwardTime;
    public bool myUseWeaponPostfix = true;
    public int myLayer;

    /// <summary>Follows at the end.</summary>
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

    /// <summary>Looks anew how the character holds himself.</summary>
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
/// Holds both toys' poses for a moment, which gives a blow its weight: whoever strikes at once, while his weapon is where it lands, and
/// whoever is struck when he is squashed. Their places, the clock and the input go on.
/// </summary>
public sealed class HitStopTrigger : BaseTrigger
{
    /// <summary>Seconds until whoever was hit is squashed.</summary>
    public float myDelay = 1.5f / 30;

    /// <summary>Seconds.</summary>
    public float myTime = 0.055f;

    /// <summary>Whoever hits from farther away doesn't feel it in his hands.</summary>
    public float myReach = 2.5f;

    protected override void WhenStarted()
    {
        if (mySourceCharacter is not { } struck || !struck.IsAlive()) return;
        Run(FreezePose(struck, myDelay));
        if (myTargetCharacter is not { } striker || !striker.IsAlive()) return;
        if (Vector3.Distance(striker.Obj.Position, struck.Obj.Position) < myReach) Run(FreezePose(striker, 0));
    }

    IEnumerator FreezePose(MyCharacter toy, float delay)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        Move(toy, false);
        yield return Wait.Seconds(myTime);
        Move(toy, true);
    }

    protected override void WhenDisabled()
    {
        Move(mySourceCharacter, true);
        Move(myTargetCharacter, true);
    }

    static void Move(MyCharacter? toy, bool moves)
    {
        if (toy.IsAlive()) toy.myAnimationController.myAnimator.Enabled = moves;
    }
}
