using Engine;

namespace Client;

/// <summary>Skips the first seconds of an animation.</summary>
public sealed class AnimatorFastForward : Component
{
    public float myTime;
    public Animator myAnimator;

    protected override void WhenCreated() => myAnimator.Evaluate(myTime);
}

/// <summary>Shows the first frame of an animation immediately, instead of the model's rest pose.</summary>
public sealed class ForcePlayFirstFrame : Component
{
    public Animator myAnimator;

    protected override void WhenEnabled() => myAnimator.Evaluate(0);
}
