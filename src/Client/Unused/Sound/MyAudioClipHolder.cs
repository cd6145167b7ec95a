using Engine;

namespace Client;

/// <summary>Carries one language's version of a sound.</summary>
public sealed class MyAudioClipHolder : Component
{
    public SoundClip? myClip;
}
