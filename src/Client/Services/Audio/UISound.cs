using System.Collections;
using Engine;

namespace Client;

/// <summary>A sound that code plays. It can hold the music down so that it is heard.</summary>
public sealed class UISound : Component
{
    /// <summary>By default the sound shares the interface's source.</summary>
    public AudioSource? myAudioSource;

    public SoundClip? myClip;
    public float myVolume = 1;

    public bool myHideBgm, myResumeBgmOnDisable;

    /// <summary>Seconds after which the music comes back; 0 for not by itself.</summary>
    public float mySoundLength;

    public float myBgmFadeOutTime = 0.3f, myBgmFadeInTime = 0.5f;

    /// <summary>Whether it is this sound that holds the music down.</summary>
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

    /// <summary>Takes over all settings of another one but its source.</summary>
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
