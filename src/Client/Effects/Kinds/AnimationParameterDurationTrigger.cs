using Engine;

namespace Client;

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
