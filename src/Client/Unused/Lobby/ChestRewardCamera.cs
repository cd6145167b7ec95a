using Engine;

namespace Client;

/// <summary>Moves the camera towards a chest and back.</summary>
public sealed class ChestRewardCamera : Component
{
    public Animator myAnimator;
    public string myCloseAnim = "", myFarAnim = "";

    public void CloseUp() => myAnimator.Play(myCloseAnim);
    public void FarFrom() => myAnimator.Play(myFarAnim);
}
