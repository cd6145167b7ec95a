using Engine;

namespace Client;

/// <summary>Holds the sound clip for one language.</summary>
public sealed class MyAudioClipHolder : Component
{
    public SoundClip? myClip;
}
