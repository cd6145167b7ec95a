namespace Engine;

/// <summary>
/// A short film: a texture with all frames, row by row from the upper left, and a sound. Read from Bundles/Video:
/// <c>&lt;Video sheet="Video/hello" columns="8" rows="4" rate="12" sound="UI/open"/&gt;</c>
/// </summary>
public sealed class VideoClip : IResource<VideoClip>
{
    public Texture Sheet;
    public int Columns = 1, Rows = 1;

    /// <summary>Frames per second.</summary>
    public float Rate = 12;

    public SoundClip? Sound;

    public float Length => Columns * Rows / Rate;

    static string IResource<VideoClip>.Folder => "Video";

    static VideoClip? IResource<VideoClip>.Load(string path)
    {
        if (Resources.Files.Find(path) is not { } file) return null;
        var markup = Markup.Read(file);
        var problems = new List<TemplateException>();
        var clip = (VideoClip)new TemplateBuilder(problems).ReadRecord(null, typeof(VideoClip), markup, 0);
        if (problems.Count > 0) throw problems[0];
        var hasFrames = clip.Columns > 0 && clip.Rows > 0 && clip.Columns <= clip.Sheet?.Width && clip.Rows <= clip.Sheet.Height;
        if (hasFrames && clip.Rate > 0) return clip;
        throw markup.Error("A video needs a sheet with columns and rows, and a rate.");
    }
}
