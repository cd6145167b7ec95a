using System.Numerics;
using Engine;

namespace Client;

/// <summary>A sound that goes round is heard only while its object moves: whoever stands still on ice doesn't slide.</summary>
public sealed class SlideSound : Component
{
    /// <summary>Metres a second. Slower ones aren't heard.</summary>
    const float Slow = 0.5f;

    /// <summary>Seconds for which it may rest before the sound ends.</summary>
    const float Rest = 0.15f;

    Vector3 last;
    double movedAt = double.MinValue;

    public AudioSource myAudioSource;

    protected override void WhenEnabled() => last = Obj.Position;

    protected override void LateFrame()
    {
        if (Vector3.Distance(last, Obj.Position) > Slow * Time.Delta) movedAt = Time.Seconds;
        last = Obj.Position;
        var moves = Time.Seconds - movedAt < Rest;
        if (moves == myAudioSource.IsPlaying) return;
        if (moves) myAudioSource.Play();
        else myAudioSource.Stop();
    }
}
