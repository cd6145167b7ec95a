using Engine;

namespace Client;

static class AudioExtensions
{
    /// <summary>Sets how loud a source is. One that nobody can hear is switched off.</summary>
    public static void SetVolume(this AudioSource source, float volume)
    {
        source.Volume = volume;
        source.Enabled = volume > 0;
    }
}
