using Engine;

namespace Client;

/// <summary>Begins an animator's motion some seconds later than at its start.</summary>
public sealed class AnimatorFastForward : Component
{
    public float myTime;
    public Animator myAnimator;

    protected override void WhenCreated() => myAnimator.Evaluate(myTime);
}

/// <summary>Shows the first frame of a motion at once, rather than the model at rest.</summary>
public sealed class ForcePlayFirstFrame : Component
{
    public Animator myAnimator;

    protected override void WhenEnabled() => myAnimator.Evaluate(0);
}
