using System.Collections;
using Engine;

namespace Client;

/// <summary>Plays the music: one piece at a time, with fades between them. It is lower while somebody speaks.</summary>
public sealed class BgmManager : Component
{
    /// <summary>How loud the music stays under speech, and the seconds that it takes to go down and to come back.</summary>
    const float DuckedVolume = 0.4f, DuckSeconds = 0.15f, RestoreSeconds = 0.6f;

    readonly record struct BgmTrack(SoundClip? Clip, float Volume, float FadeinTime, bool Loop);

    public float myVolume = 1;

    /// <summary>By default the one on the object.</summary>
    public AudioSource myAudioSource;

    /// <summary>How far the music is faded in, from 0 to 1.</summary>
    float myFadeValue;

    /// <summary>1, or less while somebody speaks.</summary>
    float duckFactor = 1;
    bool isSpeechPlaying;

    /// <summary>What was asked for last; it may still wait for the music before it to end.</summary>
    BgmTrack target;

    public static BgmManager Instance { get; private set; } = null!;

    protected override void WhenCreated()
    {
        Instance = this;
        // The player who turns the music up again hears it at once.
        myAudioSource.PlayOnStart = true;
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), SettingChangedHandler);
        SettingChangedHandler(SettingManager.MUSIC);
    }

    /// <param name="fadeoutTime">Seconds that the music before it takes to end.</param>
    public void Play(SoundClip? clip, float volume, float fadeoutTime, float fadeinTime, bool loop)
    {
        target = new BgmTrack(clip, volume, fadeinTime, loop);
        // What is heard already goes on instead of beginning anew.
        if (loop && clip == myAudioSource.Clip && myAudioSource is { IsPlaying: true, Loop: true }) ContinuePlaying();
        else if (fadeoutTime == 0 || myFadeValue == 0) DoPlay();
        else Fadeout(fadeoutTime, DoPlay);
    }

    /// <summary>Keeps the music down in this frame: somebody speaks.</summary>
    public void Duck() => isSpeechPlaying = true;

    protected override void LateFrame()
    {
        var before = duckFactor;
        var way = (1 - DuckedVolume) * Time.UnscaledDelta;
        duckFactor = isSpeechPlaying ? MathF.Max(DuckedVolume, duckFactor - way / DuckSeconds) : MathF.Min(1, duckFactor + way / RestoreSeconds);
        isSpeechPlaying = false;
        if (duckFactor != before) UpdateVolume();
    }

    /// <param name="time">The seconds that full music takes; what is half faded takes half of them.</param>
    public void Fadeout(float time, Action? callback = null)
    {
        this.StopRoutines();
        Run(DoFadeout(time, callback));
    }

    /// <summary>Plays the last piece again from its beginning.</summary>
    public void Resume(float fadeinTime)
    {
        target = target with { FadeinTime = fadeinTime };
        DoPlay();
    }

    void DoPlay()
    {
        this.StopRoutines();
        (myAudioSource.Clip, myAudioSource.Loop) = (target.Clip, target.Loop);
        myVolume = target.Volume;
        myFadeValue = 0;
        Fadein();
        if (myAudioSource.Enabled) myAudioSource.Play();
    }

    void ContinuePlaying()
    {
        this.StopRoutines();
        myVolume = target.Volume;
        Fadein();
    }

    void Fadein()
    {
        if (target.FadeinTime <= 0) SetFade(1);
        else Run(DoFadein(target.FadeinTime));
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
