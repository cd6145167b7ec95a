using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Adds an animator to the object while the effect lasts.</summary>
public sealed class AnimationOnceTrigger : BaseTrigger
{
    Animator? myAnimator;

    public AnimatorController? myAnimController;

    public void OnTriggerStart()
    {
        myAnimator = mySource.Add<Animator>();
        myAnimator.Controller = myAnimController;
        myAnimator.Evaluate(0.02f);
        myAnimator.Speed = SpeedScale;
    }

    public void OnTriggerEnd() => myAnimator?.Destroy();
}

/// <summary>Makes the skill's assistant play the animation that fits the direction of the skill.</summary>
public sealed class AnimationAssistDirTrigger : BaseTrigger
{
    /// <summary>Duration of the cross-fade, as a fraction of the state's length.</summary>
    public float myTransitionTime = -1;
    public int myAnimLayer;

    /// <summary>Directions in the assistant's local space.</summary>
    public List<Vector3> SupportDir =
    [
        new(0, 0, 1), new(0, 0, -1), new(1, 0, 0), new(-1, 0, 0),
        new(1, 0, 1), new(-1, 0, 1), new(1, 0, -1), new(-1, 0, -1),
    ];

    /// <summary>The animation for each direction, in the order of <see cref="SupportDir"/>.</summary>
    public List<string> myAnimationNames = ["dao_F", "dao_B", "dao_R", "dao_L", "dao_FR", "dao_FL", "dao_BR", "dao_BL"];

    public void OnTriggerStart()
    {
        if (myParentSkill is { myAssistant.myObj: { } helper }) Act(helper, myParentSkill.Obj.Forward);
        EndAndDestroy();
    }

    void Act(MyGameObject helper, Vector3 direction)
    {
        if ((helper as IAnimatorObject)?.GetAnimator() is not { } animator) return;
        var localDirection = Space.Rotate(Quaternion.Inverse(helper.Obj.Rotation), direction);
        var nearest = SupportDir.MaxBy(dir => Vector3.Dot(Space.NormalizeOrZero(dir), localDirection));
        animator.CrossFadeNormalized(myAnimationNames.GetByKey(nearest, SupportDir)!, myTransitionTime, myAnimLayer);
    }
}
