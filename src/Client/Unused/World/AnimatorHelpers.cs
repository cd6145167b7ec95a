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

/// <summary>An animation of a single bone, for authoring tools.</summary>
public sealed class AnimationTrack : Component
{
    public PropertyAnimation? myClip;
    public string myBoneName = "";
}

/// <summary>
/// The animations with which a character replaces common ones, for authoring tools. Each has the layer and the name of the replaced
/// animation at the same position in the other lists.
/// </summary>
public sealed class IndividualAnimations : Component
{
    public List<int> myLayers = [];
    public List<string> myOriginClipNames = [];
    public List<PropertyAnimation> myAnimationClips = [];
}
