using Engine;

namespace Client;

/// <summary>Music that an interface plays when something happens.</summary>
public sealed class UIBgm : Component
{
    public SoundClip? myClip;
    public float myVolume = 1, myFadeoutTime, myFadeinTime;
    public bool myLoop;

    public void Play() => BgmManager.Instance.Play(myClip, myVolume, myFadeoutTime, myFadeinTime, myLoop);
}
