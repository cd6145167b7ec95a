using System.Collections;
using Engine;

namespace Client;

/// <summary>Plays music, one track at a time, with fades between tracks. The music is quieter during speech.</summary>
public sealed class BgmManager : Component
{
    /// <summary>During speech, the music fades to this fraction of its volume.</summary>
    const float DuckedVolume = 0.4f, DuckSeconds = 0.15f, RestoreSeconds = 0.6f;

    readonly record struct BgmTrack(SoundClip? Clip, float Volume, float FadeinTime, bool Loop);

    public float myVolume = 1;

    /// <summary>Defaults to the source on this object.</summary>
    public AudioSource myAudioSource;

    /// <summary>How far the music is faded in, from 0 to 1.</summary>
    float myFadeValue;

    /// <summary>Volume factor: 1, or less during speech.</summary>
    float duckFactor = 1;
    bool isSpeechPlaying;

    /// <summary>May still be waiting for the previous track to fade out.</summary>
    BgmTrack requestedTrack;

    public static BgmManager Instance { get; private set; } = null!;

    protected override void WhenCreated()
    {
        Instance = this;
        // A source with volume 0 is disabled. This makes it play again as soon as the player turns the music up.
        myAudioSource.PlayOnStart = true;
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), SettingChangedHandler);
        SettingChangedHandler(SettingManager.MUSIC);
    }

    /// <param name="fadeoutTime">How long the previous track fades out, in seconds.</param>
    public void Play(SoundClip? clip, float volume, float fadeoutTime, float fadeinTime, bool loop)
    {
        requestedTrack = new BgmTrack(clip, volume, fadeinTime, loop);
        // A looping track that is already playing continues instead of restarting.
        if (loop && clip == myAudioSource.Clip && myAudioSource is { IsPlaying: true, Loop: true }) ContinuePlaying();
        else if (fadeoutTime == 0 || myFadeValue == 0) DoPlay();
        else Fadeout(fadeoutTime, DoPlay);
    }

    /// <summary>Makes the music quieter for this frame. Call it in every frame in which speech is playing.</summary>
    public void Duck() => isSpeechPlaying = true;

    protected override void LateFrame()
    {
        var previousFactor = duckFactor;
        var step = (1 - DuckedVolume) * Time.UnscaledDelta;
        duckFactor = isSpeechPlaying
            ? MathF.Max(DuckedVolume, duckFactor - step / DuckSeconds)
            : MathF.Min(1, duckFactor + step / RestoreSeconds);
        isSpeechPlaying = false;
        if (duckFactor != previousFactor) UpdateVolume();
    }

    /// <param name="time">Seconds for a fade from full volume. Music that is only half faded in takes half as long.</param>
    public void Fadeout(float time, Action? callback = null)
    {
        this.StopRoutines();
        Run(DoFadeout(time, callback));
    }

    /// <summary>Restarts the last track from its beginning.</summary>
    public void Resume(float fadeinTime)
    {
        requestedTrack = requestedTrack with { FadeinTime = fadeinTime };
        DoPlay();
    }

    void DoPlay()
    {
        this.StopRoutines();
        (myAudioSource.Clip, myAudioSource.Loop) = (requestedTrack.Clip, requestedTrack.Loop);
        myVolume = requestedTrack.Volume;
        myFadeValue = 0;
        Fadein();
        if (myAudioSource.Enabled) myAudioSource.Play();
    }

    void ContinuePlaying()
    {
        this.StopRoutines();
        myVolume = requestedTrack.Volume;
        Fadein();
    }

    void Fadein()
    {
        if (requestedTrack.FadeinTime <= 0) SetFade(1);
        else Run(DoFadein(requestedTrack.FadeinTime));
    }

    IEnumerator DoFadeout(float time, Action? callback)
    {
        var start = myFadeValue;
        var duration = start * time;
        for (var t = 0f; t < duration;)
        {
            t += Time.Delta;
            SetFade(start * MathF.Max(0, 1 - t / duration));
            yield return null;
        }
        SetFade(0);
        callback?.Invoke();
    }

    IEnumerator DoFadein(float time)
    {
        var start = myFadeValue;
        for (var t = 0f; t < time;)
        {
            t += Time.Delta;
            SetFade(MathF.Min(1, start + t / time));
            yield return null;
        }
    }

    void SetFade(float value)
    {
        myFadeValue = value;
        UpdateVolume();
    }

    void UpdateVolume() => myAudioSource.SetVolume(myFadeValue * SettingManager.Instance.Music * myVolume * duckFactor);

    void SettingChangedHandler(string key)
    {
        if (key == SettingManager.MUSIC) UpdateVolume();
    }
}
