using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Plays the output of the <see cref="Mixer"/> on the system's audio device. Without a sound card the game runs silently.
/// </summary>
public sealed unsafe class SoundDevice : IDisposable
{
    /// <summary>Number of samples that the system requests at a time: about 10 ms.</summary>
    const string BufferFrames = "512";

    static readonly float[] buffer = new float[8192];

    readonly SDL_AudioStream* stream;

    public SoundDevice()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, BufferFrames);
        // Without a sound card, don't use ALSA: it can't play, and would print errors to
        // the player's terminal. Other sound servers may play elsewhere.
        var hasCard = !OperatingSystem.IsLinux() || Directory.Exists("/proc/asound");
        if (!hasCard) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio,dummy"u8);
        stream = Open();
        if (stream == null)
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy"u8);
            stream = Open();
        }
        if (stream == null) return;
        Mixer.HasDevice = true;
        SDL_ResumeAudioStreamDevice(stream);
    }

    static SDL_AudioStream* Open()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return null;
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Mixer.Rate };
        return SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, 0);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(System.Runtime.CompilerServices.CallConvCdecl)])]
    static void Fill(nint _, SDL_AudioStream* stream, int bytes, int __)
    {
        for (var samples = bytes / sizeof(float); samples > 0; samples -= buffer.Length)
        {
            var chunk = buffer.AsSpan(0, Math.Min(samples, buffer.Length) / 2 * 2);
            if (chunk.IsEmpty) return;
            Mixer.Mix(chunk);
            fixed (float* data = chunk) SDL_PutAudioStreamData(stream, (nint)data, chunk.Length * sizeof(float));
        }
    }

    public void Dispose()
    {
        if (stream == null) return;
        Mixer.HasDevice = false;
        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
