using Engine;

namespace App;

/// <summary>Takes pictures of what is shown, and puts several of them on one sheet.</summary>
sealed class ScreenshotRenderer : IDisposable
{
    /// <summary>A sheet is about as wide as a screen.</summary>
    const int SheetWidth = 1920, SheetHeight = 1080, Gap = 4;

    const float CaptionFontSize = 17;

    readonly GameWindow window;
    readonly Action<double> step;
    readonly int width, height, columns;

    /// <param name="step">Takes the game on by one frame.</param>
    /// <param name="count">How many pictures there will be on a sheet.</param>
    /// <param name="row">How many of them belong beside each other; 0 when that doesn't matter.</param>
    public ScreenshotRenderer(Options options, Action<double> step, int count = 1, int row = 0)
    {
        this.step = step;
        columns = row > 0 ? row : (int)Math.Ceiling(Math.Sqrt(count));
        (width, height) = GetImageSize(options, count);
        // Where there are too many rows, several of them share a line.
        while (row > 0 && columns * columns < count && !FitsInTexture(count))
        {
            columns += row;
            (width, height) = GetImageSize(options, count);
        }
        while (!FitsInTexture(count)) (width, height) = (width * 9 / 10, height * 9 / 10);

        var zoom = options.GetNumber("zoom", 1, least: 1, most: 6);
        // What is closer is drawn larger, and only its middle is taken.
        window = new GameWindow("Tumblix", (int)(width * zoom), (int)(height * zoom), hidden: true) { IsRendering = false };
    }

    /// <summary>A picture by itself is as large as a window, one of many as small as the sheet wants it.</summary>
    (int Width, int Height) GetImageSize(Options options, int count) =>
        count == 1 || options.Has("size") ? options.Size : (SheetWidth / columns, SheetHeight / columns);

    /// <summary>Whether edges are smooth, which takes time.</summary>
    public bool Antialias { init => window.Samples = value ? 4 : 0; }

    /// <summary>Lets some time pass and does what a person would.</summary>
    /// <param name="steps">As in scripts, with semicolons between them.</param>
    public void Play(double after, string steps)
    {
        using var input = new WindowInput(window);
        var player = new ScriptPlayer(window, "--do", steps.Split(';', StringSplitOptions.TrimEntries), pictures: ".");
        for (var left = after; !player.IsOver; left -= 1.0 / Time.TargetFrameRate)
        {
            step(1.0 / Time.TargetFrameRate);
            if (left <= 0) player.Step();
        }
        if (player.Failure is { } failure) throw new OptionException(failure);
    }

    /// <summary>Lets some time pass and takes a picture.</summary>
    /// <param name="caption">What is written in its corner.</param>
    public Texture Capture(double after, string caption = "")
    {
        var canvas = new SceneObject("Caption");
        canvas.Add<Canvas>().Order = int.MaxValue;
        var text = new SceneObject("Words", canvas).Add<Text>();
        text.Style = "name";
        text.Size = CaptionFontSize / Screen.Scale;
        text.Content = caption;
        text.Rich = false;
        (text.Align, text.Place) = (TextAlign.Left, TextVerticalAlign.Bottom);
        text.Obj.Area!.SizeDelta = new System.Numerics.Vector2(width - 12, height - 8) / Screen.Scale;

        // Nobody looks at the frames between two pictures. The last one is drawn.
        var frames = Math.Max(1, (int)Math.Round(after * Time.TargetFrameRate));
        for (var i = 1; i <= frames; i++)
        {
            window.IsRendering = i == frames;
            step(after > 0 ? after / frames : 1.0 / Time.TargetFrameRate);
        }
        window.IsRendering = false;
        canvas.DestroyNow();

        var whole = window.TakeScreenshot();
        var middle = new Texture(width, height, caption);
        middle.Copy(whole.Pixels, whole.Width, (width - whole.Width) / 2, (height - whole.Height) / 2);
        return middle;
    }

    /// <summary>Puts pictures beside each other, row by row.</summary>
    public Texture CreateSheet(IReadOnlyList<Texture> pictures)
    {
        if (pictures.Count == 1) return pictures[0];
        var (wide, high) = GetSheetSize(pictures.Count);
        var sheet = new Texture(wide, high, "sheet");
        for (var i = 0; i < pictures.Count; i++)
            sheet.Copy(pictures[i].Pixels, width, i % columns * (width + Gap), high - height - i / columns * (height + Gap));
        return sheet;
    }

    (int Width, int Height) GetSheetSize(int count)
    {
        var rows = (count + columns - 1) / columns;
        return (columns * (width + Gap) - Gap, rows * (height + Gap) - Gap);
    }

    bool FitsInTexture(int count)
    {
        var (wide, high) = GetSheetSize(count);
        return wide <= Texture.MaxSize && high <= Texture.MaxSize && (long)wide * high <= Texture.MaxPixels;
    }

    public void Dispose() => window.Dispose();
}
