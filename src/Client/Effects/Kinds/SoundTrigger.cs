/*
 * Holds an effect's sound back until the PositionTrigger on the same object has placed it, then
 * plays the sound or, if the listener is too far away, ends the effect. Without a PositionTrigger
 * or an AudioSource, the effect ends as soon as it starts.
 */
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
        // Without a listener the distance check is skipped and the sound plays.
        if (MyAudioListener.Instance is { } listener && Vector3.Distance(Obj.Position, listener.Obj.Position) > myAudioSource!.Far)
        {
            EndAndDestroy();
            return;
        }
        if (myAudioSource!.Enabled) myAudioSource.Play();
        // A looping sound gets no coroutine, so playback alone doesn't end its effect.
        if (!myAudioSource.Loop) Run(EndWhenCompleted());
    }

    /// <summary>
    /// Waits one second, then checks every half second: a 1.2-second sound ends the effect after
    /// about 1.5 seconds.
    /// </summary>
    IEnumerator EndWhenCompleted()
    {
        yield return Wait.Seconds(1);
        while (myAudioSource!.IsPlaying) yield return Wait.Seconds(0.5f);
        EndAndDestroy();
    }

    public void OnTriggerEnd() => myAudioSource?.Stop();
}
