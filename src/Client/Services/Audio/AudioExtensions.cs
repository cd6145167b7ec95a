using Engine;

namespace Client;

static class AudioExtensions
{
    /// <summary>Sets the volume of a source. A source with volume 0 is disabled.</summary>
    public static void SetVolume(this AudioSource source, float volume)
    {
        source.Volume = volume;
        source.Enabled = volume > 0;
    }
}
