using Engine;

namespace Client;

/// <summary>Music that is started by a UI script.</summary>
public sealed class UIBgm : Component
{
    public SoundClip? myClip;
    public float myVolume = 1, myFadeoutTime, myFadeinTime;
    public bool myLoop;

    public void Play() => BgmManager.Instance.Play(myClip, myVolume, myFadeoutTime, myFadeinTime, myLoop);
}
