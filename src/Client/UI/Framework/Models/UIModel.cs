using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Model of a toy or a weapon in a window, with its placement and its reaction to a touch.</summary>
public sealed class UIModel : Component
{
    [EntityClass] public int myClassId;

    /// <summary>Transform relative to the parent object. The rotation is in degrees.</summary>
    public Vector3 myPosition, myRotation, myScale = Vector3.One;

    public Animator myAnimator;

    /// <summary>Effect that is played when the model is touched.</summary>
    public SceneObject? myActionTrigger;

    SceneObject? myTrigger;

    public void Attach(SceneObject anchor)
    {
        Obj.Parent = anchor;
        (Obj.LocalPosition, Obj.LocalRotation, Obj.LocalScale) = (myPosition, Space.Rotation(myRotation), myScale);
    }

    /// <summary>Plays the reaction to a touch, unless the previous one is still playing.</summary>
    public void PlayAction()
    {
        if (!myTrigger.IsAlive()) myTrigger = TriggerManager.Play(myActionTrigger, Obj);
    }

    protected override void WhenDisabled()
    {
        TriggerManager.EndTrigger(myTrigger);
        myTrigger = null;
    }

    public Animator GetAnimator() => myAnimator;

    /// <summary>Plays one of the gestures that players can collect.</summary>
    public void PlayGesture(int id, float fade)
    {
        // Without this parameter, the animator would leave the gesture immediately.
        myAnimator.SetBool("extra_animation", true);
        myAnimator.CrossFade($"extra_animation_{id}", fade);
    }
}
