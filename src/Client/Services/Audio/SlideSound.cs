using System.Numerics;
using Engine;

namespace Client;

/// <summary>A sound that goes round is heard only while its object moves: whoever stands still on ice doesn't slide.</summary>
public sealed class SlideSound : Component
{
    /// <summary>Metres a second. Slower ones aren't heard.</summary>
    const float MinSpeed = 0.5f;

    /// <summary>Seconds for which it may rest before the sound ends.</summary>
    const float StopDelaySeconds = 0.15f;

    Vector3 lastPosition;
    double lastMoveTime = double.MinValue;

    public AudioSource myAudioSource;

    protected override void WhenEnabled() => lastPosition = Obj.Position;

    protected override void LateFrame()
    {
        if (Vector3.Distance(lastPosition, Obj.Position) > MinSpeed * Time.Delta) lastMoveTime = Time.Seconds;
        lastPosition = Obj.Position;
        var moves = Time.Seconds - lastMoveTime < StopDelaySeconds;
        if (moves == myAudioSource.IsPlaying) return;
        if (moves) myAudioSource.Play();
        else myAudioSource.Stop();
    }
}
