using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>A toy or a weapon in a window. It knows how it stands there, and how it answers when it is touched.</summary>
public sealed class UIModel : Component
{
    [EntityClass] public int myClassId;

    /// <summary>The place below what it is attached to, the rotation in degrees.</summary>
    public Vector3 myPosition, myRotation, myScale = Vector3.One;

    public Animator myAnimator;

    /// <summary>The effect of a touch.</summary>
    public SceneObject? myActionTrigger;

    SceneObject? myTrigger;

    public void Attach(SceneObject anchor)
    {
        Obj.Parent = anchor;
        (Obj.LocalPosition, Obj.LocalRotation, Obj.LocalScale) = (myPosition, Space.Rotation(myRotation), myScale);
    }

    /// <summary>Answers a touch, unless it still answers the last one.</summary>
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

    /// <summary>Has a toy make one of the gestures that players collect.</summary>
    public void PlayGesture(int id, float fade)
    {
        // Without it the toy takes the gesture for over.
        myAnimator.SetBool("extra_animation", true);
        myAnimator.CrossFade($"extra_animation_{id}", fade);
    }
}
