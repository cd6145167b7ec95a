using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Lets the system play what the <see cref="Mixer"/> mixes. Where there is no sound card, nobody hears it, and the game goes on.
/// </summary>
public sealed unsafe class SoundDevice : IDisposable
{
    /// <summary>Samples that the system takes at once: about 10 ms.</summary>
    const string BufferFrames = "512";

    static readonly float[] buffer = new float[8192];

    readonly SDL_AudioStream* stream;

    public SoundDevice()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, BufferFrames);
        // Without a card ALSA has nothing to play on, and would complain in the player's terminal. Other servers may play elsewhere.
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
            var part = buffer.AsSpan(0, Math.Min(samples, buffer.Length) / 2 * 2);
            if (part.IsEmpty) return;
            Mixer.Mix(part);
            fixed (float* data = part) SDL_PutAudioStreamData(stream, (nint)data, part.Length * sizeof(float));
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
