namespace Engine;

/// <summary>Plays a film into a texture that other components can show.</summary>
public sealed class VideoPlayer : Component
{
    float time;
    int shownFrame = -1;
    bool isPreparing;

    public VideoClip? Clip;

    public bool Repeats;

    /// <summary>Plays the film's sound.</summary>
    public AudioSource? Sound;

    /// <summary>The current frame of the film; null before <see cref="Prepare"/>.</summary>
    public Texture? Picture { get; private set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Raised by the next update after <see cref="Prepare"/>. The first picture is then available.</summary>
    public event Action? Prepared;

    public void Prepare()
    {
        if (Clip is not { } clip) return;
        Picture = new Texture(clip.Sheet.Width / clip.Columns, clip.Sheet.Height / clip.Rows, Obj.Name);
        time = 0;
        shownFrame = -1;
        isPreparing = true;
        Show(0);
    }

    /// <summary>Plays from the beginning.</summary>
    public void Play()
    {
        if (Picture == null) Prepare();
        if (Clip == null) return;
        time = 0;
        IsPlaying = true;
        if (Sound == null) return;
        Sound.Clip = Clip.Sound;
        Sound.Play();
    }

    public void Stop()
    {
        IsPlaying = false;
        Sound.OrNull()?.Stop();
    }

    protected internal override void WhenDisabled() => Stop();

    protected internal override void EachFrame()
    {
        if (isPreparing)
        {
            isPreparing = false;
            Prepared?.Invoke();
        }
        if (!IsPlaying || Clip is not { } clip) return;
        time += Time.Delta;
        if (time >= clip.Length)
            if (Repeats) Play();
            else Stop();
        Show(Math.Min((int)(time * clip.Rate), clip.Columns * clip.Rows - 1));
    }

    void Show(int number)
    {
        if (number == shownFrame || Picture is not { } picture || Clip is not { } clip) return;
        shownFrame = number;
        var left = number % clip.Columns * picture.Width;
        var bottom = clip.Sheet.Height - (number / clip.Columns + 1) * picture.Height;
        for (var row = 0; row < picture.Height; row++)
        {
            var pixels = clip.Sheet.Pixels.Slice((bottom + row) * clip.Sheet.Width + left, picture.Width);
            pixels.CopyTo(picture.Pixels[(row * picture.Width)..]);
        }
        picture.Apply();
    }
}
