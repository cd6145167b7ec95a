using Engine;

namespace Client;

/// <summary>The music of a scene. Without a clip, any music that is playing fades out.</summary>
public sealed class Bgm : Component
{
    public SoundClip? myClip;
    public float myVolume = 1, myFadeoutTime = 0.5f, myFadeinTime = 1;
    public bool myPlayOnStart = true, myLoop = true;

    public void Play()
    {
        if (myClip == null) BgmManager.Instance.Fadeout(myFadeoutTime);
        else BgmManager.Instance.Play(myClip, myVolume, myFadeoutTime, myFadeinTime, myLoop);
    }

    protected override void WhenStarted()
    {
        if (myPlayOnStart) Play();
    }
}
