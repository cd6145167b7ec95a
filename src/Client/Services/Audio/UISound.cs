using System.Collections;
using Engine;

namespace Client;

/// <summary>A sound that is played from code. The music can fade out while it plays.</summary>
public sealed class UISound : Component
{
    /// <summary>If null, <see cref="SoundManager"/> plays the sound.</summary>
    public AudioSource? myAudioSource;

    public SoundClip? myClip;
    public float myVolume = 1;

    public bool myHideBgm, myResumeBgmOnDisable;

    /// <summary>Seconds after which the music resumes; 0 if it doesn't resume automatically.</summary>
    public float mySoundLength;

    public float myBgmFadeOutTime = 0.3f, myBgmFadeInTime = 0.5f;

    /// <summary>Whether this sound has faded out the music.</summary>
    bool myHide;

    public void Play()
    {
        if (myAudioSource != null)
        {
            myAudioSource.Clip = myClip;
            myAudioSource.Play();
        }
        else SoundManager.Instance.Play(myClip, myVolume);
        if (myHideBgm) Run(HideBgm());
    }

    public void Stop()
    {
        if (myAudioSource != null) myAudioSource.Stop();
        else SoundManager.Instance.Stop();
    }

    /// <summary>Copies all settings of another sound except its source.</summary>
    public void Clone(UISound other)
    {
        myClip = other.myClip;
        myVolume = other.myVolume;
        myHideBgm = other.myHideBgm;
        myResumeBgmOnDisable = other.myResumeBgmOnDisable;
        mySoundLength = other.mySoundLength;
        myBgmFadeOutTime = other.myBgmFadeOutTime;
        myBgmFadeInTime = other.myBgmFadeInTime;
    }

    protected override void WhenDisabled()
    {
        if (myHide && myResumeBgmOnDisable) Resume();
    }

    IEnumerator HideBgm()
    {
        myHide = true;
        BgmManager.Instance.Fadeout(myBgmFadeOutTime);
        if (mySoundLength <= 0) yield break;
        yield return Wait.Seconds(mySoundLength);
        Resume();
    }

    void Resume()
    {
        myHide = false;
        BgmManager.Instance.Resume(myBgmFadeInTime);
    }
}
