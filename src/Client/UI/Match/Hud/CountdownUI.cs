using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>A timer that counts the seconds down to 0, or up without a limit.</summary>
public sealed class CountdownUI : Component
{
    public bool myAdd;

    /// <summary>Whether minutes and seconds always have two digits.</summary>
    public bool myAutoZero = true;

    /// <summary>Whether to show "00:" for times below one minute, so that the seconds are recognisable as a time.</summary>
    public bool myMinutes;

    public Text myText;

    /// <summary>Effects that restart every second.</summary>
    public SceneObject? myCountEffect;
    public UIEffectList? myCountUIEffect;

    /// <summary>Displayed times at which a sound is played, in seconds.</summary>
    public List<int> mySoundTimeList = [];

    /// <summary>The sounds for <see cref="mySoundTimeList"/>, in the same order.</summary>
    public List<UISound> mySoundList = [];

    /// <summary>The time with which <see cref="Test"/> starts, in seconds.</summary>
    public int test;

    int myTime;
    Routine? tickRoutine;
    UISound? myCurSound;

    public void StartCountdown(int seconds)
    {
        myTime = seconds;
        tickRoutine?.Stop();
        tickRoutine = Run(Tick());
    }

    public void Test() => StartCountdown(test);

    /// <summary>Shows a time without counting.</summary>
    public void Init(int seconds) => myText.Content = ConvertTimeString(seconds);

    public string ConvertTimeString(int seconds)
    {
        var minutes = myMinutes && seconds < TimeFormatUtil.MINUTE ? "00:" : "";
        return minutes + TimeFormatUtil.Second2String(seconds, myAutoZero);
    }

    protected override void WhenDisabled()
    {
        myCountEffect?.Active = false;
        myCountUIEffect?.Stop();
        myCurSound?.Stop();
        myCurSound = null;
    }

    IEnumerator Tick()
    {
        var seconds = new CountdownTicker();
        while (myTime >= 0)
        {
            myCountEffect?.Active = false;
            myCountEffect?.Active = true;
            myCountUIEffect?.ResetToStart();
            myCountUIEffect?.PlayForward();
            PlaySound();
            Init(myTime);
            myTime += myAdd ? 1 : -1;
            yield return seconds.Next();
        }
    }

    void PlaySound()
    {
        for (var i = 0; i < mySoundTimeList.Count; i++)
        {
            if (mySoundTimeList[i] != myTime) continue;
            myCurSound?.Stop();
            myCurSound = mySoundList[i];
            myCurSound.Play();
        }
    }
}
