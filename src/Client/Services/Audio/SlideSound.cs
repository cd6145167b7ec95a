using System.Numerics;
using Engine;

namespace Client;

/// <summary>Plays a looping sound only while its object moves, such as a character sliding on ice.</summary>
public sealed class SlideSound : Component
{
    /// <summary>Metres per second below which no sound plays.</summary>
    const float MinSpeed = 0.5f;

    /// <summary>Seconds without movement after which the sound stops.</summary>
    const float StopDelaySeconds = 0.15f;

    Vector3 lastPosition;
    double lastMoveTime = double.MinValue;

    public AudioSource myAudioSource;

    protected override void WhenEnabled() => lastPosition = Obj.Position;

    protected override void LateFrame()
    {
        if (Vector3.Distance(lastPosition, Obj.Position) > MinSpeed * Time.Delta) lastMoveTime = Time.Seconds;
        lastPosition = Obj.Position;
        var isMoving = Time.Seconds - lastMoveTime < StopDelaySeconds;
        if (isMoving == myAudioSource.IsPlaying) return;
        if (isMoving) myAudioSource.Play();
        else myAudioSource.Stop();
    }
}
