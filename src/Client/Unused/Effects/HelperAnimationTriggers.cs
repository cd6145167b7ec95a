using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Gives something that has no animator one for as long as the effect lasts.</summary>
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

/// <summary>Lets the skill's helper act in the direction of the skill, as the helper sees it.</summary>
public sealed class AnimationAssistDirTrigger : BaseTrigger
{
    /// <summary>The share of a state's length in which it is faded in.</summary>
    public float myTransitionTime = -1;
    public int myAnimLayer;

    /// <summary>Directions, and in the same order the states that show them.</summary>
    public List<Vector3> SupportDir =
    [
        new(0, 0, 1), new(0, 0, -1), new(1, 0, 0), new(-1, 0, 0),
        new(1, 0, 1), new(-1, 0, 1), new(1, 0, -1), new(-1, 0, -1),
    ];
    public List<string> myAnimationNames = ["dao_F", "dao_B", "dao_R", "dao_L", "dao_FR", "dao_FL", "dao_BR", "dao_BL"];

    public void OnTriggerStart()
    {
        if (myParentSkill is { myAssistant.myObj: { } helper }) Act(helper, myParentSkill.Obj.Forward);
        EndAndDestroy();
    }

    void Act(MyGameObject helper, Vector3 direction)
    {
        if ((helper as IAnimatorObject)?.GetAnimator() is not { } animator) return;
        var seen = Space.Rotate(Quaternion.Inverse(helper.Obj.Rotation), direction);
        var nearest = SupportDir.MaxBy(dir => Vector3.Dot(Space.Normal(dir), seen));
        animator.CrossFadeNormalized(myAnimationNames.GetByKey(nearest, SupportDir)!, myTransitionTime, myAnimLayer);
    }
}
