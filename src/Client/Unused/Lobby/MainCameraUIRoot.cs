using Engine;

namespace Client;

/// <summary>Brings in the elements that are drawn with the world; clips call it.</summary>
public sealed class MainCameraUIRoot : PlayerUIBase
{
    public Animator myAnimator;
    public string myInitAnim = "", myInitAfterLoginAnim = "";

    public void PlayInit() => myAnimator.Play(myInitAnim);
    public void PlayInitAfterLogin() => myAnimator.Play(myInitAfterLoginAnim);
}
