using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Plays the object's sound once the effect has been positioned, if the player is near enough to hear it.</summary>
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
        // Looping sounds start at any distance, because the player may come near while they play.
        var isLooping = myAudioSource!.Loop;
        if (!isLooping && MyAudioListener.Instance is { } listener
            && Vector3.Distance(Obj.Position, listener.Obj.Position) > myAudioSource.Far)
        {
            EndAndDestroy();
            return;
        }
        if (myAudioSource.Enabled) myAudioSource.Play();
        if (!isLooping) Run(EndWhenCompleted());
    }

    IEnumerator EndWhenCompleted()
    {
        yield return Wait.Seconds(1);
        while (myAudioSource!.IsPlaying) yield return Wait.Seconds(0.5f);
        EndAndDestroy();
    }

    public void OnTriggerEnd() => myAudioSource?.Stop();
}

/// <summary>Plays one of the character's voice sounds.</summary>
public sealed class CharacterSoundTrigger : BaseTrigger
{
    public CharacterSoundType mySoundType;

    /// <summary>Index of the sound; negative for a random one.</summary>
    public int mySoundIndex = -1;

    /// <summary>Probability, from 0 to 1.</summary>
    public float myPrecent = 1;

    /// <summary>Plays the sound even if one of its type was played just before.</summary>
    public bool myForce;

    protected override void WhenStarted()
    {
        var voice = mySourceCharacter?.mySoundAgent;
        if (voice != null && RandomUtils.Range(0f, 1f) <= myPrecent) voice.PlaySound(mySoundType, mySoundIndex, myForce);
        EndAndDestroy();
    }
}

/// <summary>Shows a message in a speech bubble.</summary>
public sealed class SpeekTrigger : BaseTrigger
{
    const float Seconds = 2;

    /// <summary>Key of the message in the language tables.</summary>
    [TextKey] public string myContent = "";

    protected override void WhenStarted() => MyEventManager.FireSpeek(mySource, LanguageManager.Instance.GetText(myContent), Seconds);
}
