using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Plays the output of the <see cref="Mixer"/> on the system's audio device. Without a device, the game runs silently until the player
/// plugs one in.
/// </summary>
public sealed unsafe class SoundDevice : IDisposable
{
    /// <summary>Number of samples that the system requests at a time: about 10 ms.</summary>
    const string BufferFrames = "512";

    static readonly float[] buffer = new float[8192];

    readonly bool isInitialised;
    readonly ManualResetEventSlim isDisposing = new();
    readonly Thread? searchThread;
    SDL_AudioStream* stream;

    public SoundDevice()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, BufferFrames);
        // Without a sound card, don't use ALSA: it can't play, and would print errors to
        // the player's terminal. Other sound servers may play elsewhere.
        var hasCard = !OperatingSystem.IsLinux() || Directory.Exists("/proc/asound");
        if (!hasCard) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio"u8);
        Mixer.DecodesInBackground = true;
        isInitialised = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        if (!isInitialised || TryOpen(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK)) return;
        // Opening a device can take seconds, so the game doesn't wait for it.
        searchThread = new Thread(Search) { Name = "Sound search", IsBackground = true };
        searchThread.Start();
    }

    bool TryOpen(SDL_AudioDeviceID device)
    {
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Mixer.Rate };
        stream = SDL_OpenAudioDeviceStream(device, &format, &Fill, 0);
        if (stream == null) return false;
        Mixer.HasDevice = true;
        SDL_ResumeAudioStreamDevice(stream);
        return true;
    }

    /// <summary>Waits until the player plugs in a device, and opens it.</summary>
    void Search()
    {
        SDL_AudioDeviceID[] devices = [];
        for (var checks = 1; !isDisposing.Wait(TimeSpan.FromSeconds(2)); checks++)
        {
            using var list = SDL_GetAudioPlaybackDevices();
            SDL_AudioDeviceID[] current = list == null ? [] : [.. list];
            if (!current.SequenceEqual(devices))
            {
                (devices, checks) = (current, 1);
                Close();
            }
            // Try devices that can't be used less and less often, because each attempt may print errors to the player's terminal.
            if (stream != null || devices.Length == 0 || !int.IsPow2(checks)) continue;
            // If the player unplugs the default device, SDL itself continues with the next one.
            if (TryOpen(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK)) return;
            // If there was no device at the start, SDL may not know which one is the default.
            _ = devices.Any(TryOpen);
        }
    }

    void Close()
    {
        Mixer.HasDevice = false;
        SDL_DestroyAudioStream(stream);
        stream = null;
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
        isDisposing.Set();
        searchThread?.Join();
        Close();
        Mixer.DecodesInBackground = false;
        if (isInitialised) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
