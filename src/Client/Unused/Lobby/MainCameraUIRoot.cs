using Engine;

namespace Client;

/// <summary>Plays the intro of the UI elements that are drawn together with the world. Called by animations.</summary>
public sealed class MainCameraUIRoot : PlayerUIBase
{
    public Animator myAnimator;
    public string myInitAnim = "", myInitAfterLoginAnim = "";

    public void PlayInit() => myAnimator.Play(myInitAnim);
    public void PlayInitAfterLogin() => myAnimator.Play(myInitAfterLoginAnim);
}
