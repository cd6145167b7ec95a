using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Plays the sound on its object once the effect is in its place, if the player is near enough to hear it by then.</summary>
public sealed class SoundTrigger : BaseTrigger
{
    public const float MIN_DIST = 3.6f, MAX_DIST = 8.5f;

    PositionTrigger? positionTrigger;

    public AudioSource? myAudioSource { get; private set; }

    protected override void WhenCreated()
    {
        myAudioSource = Obj.Get<AudioSource>();
        if (myAudioSource == null) return;
        myAudioSource.PlayOnStart = false;
        myAudioSource.InWorld = true;
        (myAudioSource.Near, myAudioSource.Far) = (MIN_DIST, MAX_DIST);
    }

    protected override void WhenStarted()
    {
        positionTrigger = Obj.Get<PositionTrigger>();
        if (positionTrigger == null) LogUtils.Error($"SoundTrigger without positionTrigger, skill:{Math.Max(myParentClassID, 0)}");
        if (positionTrigger == null || myAudioSource == null) EndAndDestroy();
        else if (positionTrigger.myPositionSet) Play();
        else positionTrigger.OnPositionSet += Play;
    }

    void Play()
    {
        // Somebody may come near while it still sounds.
        var goesOn = myAudioSource!.Loop;
        if (!goesOn && MyAudioListener.Instance is { } ears && Vector3.Distance(Obj.Position, ears.Obj.Position) > myAudioSource.Far)
        {
            EndAndDestroy();
            return;
        }
        if (myAudioSource.Enabled) myAudioSource.Play();
        if (!goesOn) Run(EndWhenOver());
    }

    IEnumerator EndWhenOver()
    {
        yield return Wait.Seconds(1);
        while (myAudioSource!.IsPlaying) yield return Wait.Seconds(0.5f);
        EndAndDestroy();
    }

    public void OnTriggerEnd() => myAudioSource?.Stop();
}

/// <summary>Lets the character say one of his sounds.</summary>
public sealed class CharacterSoundTrigger : BaseTrigger
{
    public CharacterSoundType mySoundType;

    /// <summary>Which of the sounds; below 0 any.</summary>
    public int mySoundIndex = -1;

    /// <summary>How likely it is, from 0 to 1.</summary>
    public float myPrecent = 1;

    /// <summary>Says it even if one of its kind was heard just now.</summary>
    public bool myForce;

    protected override void WhenStarted()
    {
        var voice = mySourceCharacter?.mySoundAgent;
        if (voice != null && RandomUtils.Range(0f, 1f) <= myPrecent) voice.PlaySound(mySoundType, mySoundIndex, myForce);
        EndAndDestroy();
    }
}

/// <summary>Shows words in a bubble.</summary>
public sealed class SpeekTrigger : BaseTrigger
{
    const float Seconds = 2;

    /// <summary>The key of the words in the language tables.</summary>
    [TextKey] public string myContent = "";

    protected override void WhenStarted() => MyEventManager.FireSpeek(mySource, LanguageManager.Instance.GetText(myContent), Seconds);
}
