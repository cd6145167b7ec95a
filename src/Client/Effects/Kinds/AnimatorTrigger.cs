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
