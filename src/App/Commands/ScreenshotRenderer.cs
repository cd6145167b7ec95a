using Engine;

namespace App;

/// <summary>Takes screenshots of the game in a hidden window and combines them on one sheet.</summary>
sealed class ScreenshotRenderer : IDisposable
{
    /// <summary>In pixels. A sheet is about as large as a screen.</summary>
    const int SheetWidth = 1920, SheetHeight = 1080, Gap = 4;

    const float CaptionFontSize = 17;

    readonly GameWindow window;
    readonly Action<double> step;
    readonly int width, height, columns;

    /// <param name="step">Advances the game by one frame of the given length in seconds.</param>
    /// <param name="count">The number of images on a sheet.</param>
    /// <param name="imagesPerRow">The number of images that belong in one row, or 0 for any number.</param>
    public ScreenshotRenderer(Options options, Action<double> step, int count = 1, int imagesPerRow = 0)
    {
        this.step = step;
        columns = imagesPerRow > 0 ? imagesPerRow : (int)Math.Ceiling(Math.Sqrt(count));
        (width, height) = GetImageSize(options, count);
        // If the sheet would have too many rows, place several of them side by side.
        while (imagesPerRow > 0 && columns * columns < count && !FitsInTexture(count))
        {
            columns += imagesPerRow;
            (width, height) = GetImageSize(options, count);
        }
        while (!FitsInTexture(count)) (width, height) = (width * 9 / 10, height * 9 / 10);

        var zoom = options.GetNumber("zoom", 1, min: 1, max: 6);
        // To zoom in, render the game larger and keep only the centre.
        window = new GameWindow("Tumblix", (int)(width * zoom), (int)(height * zoom), hidden: true) { IsRendering = false };
    }

    /// <summary>
    /// Returns the size from the options for a single image or if a size was requested, otherwise a size at which all images fit on a
    /// sheet.
    /// </summary>
    (int Width, int Height) GetImageSize(Options options, int count) =>
        count == 1 || options.Has("size") ? options.Size : (SheetWidth / columns, SheetHeight / columns);

    /// <summary>Whether edges are smoothed, which takes longer.</summary>
    public bool Antialias { init => window.Samples = value ? 4 : 0; }

    /// <summary>Lets some time pass, then plays a person's input.</summary>
    /// <param name="steps">The same steps as in scripts, separated by semicolons.</param>
    public void Play(double delay, string steps)
    {
        using var input = new WindowInput(window);
        var player = new ScriptPlayer(window, "--do", steps.Split(';', StringSplitOptions.TrimEntries), screenshotFolder: ".");
        for (var remaining = delay; !player.HasEnded; remaining -= 1.0 / Time.TargetFrameRate)
        {
            step(1.0 / Time.TargetFrameRate);
            if (remaining <= 0) player.Step();
        }
        if (player.Failure is { } failure) throw new OptionException(failure);
    }

    /// <summary>Lets some time pass, then takes a screenshot.</summary>
    /// <param name="caption">The text in the lower left corner.</param>
    public Texture Capture(double delay, string caption = "")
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

        // Only the last frame before the screenshot has to be rendered.
        var frames = Math.Max(1, (int)Math.Round(delay * Time.TargetFrameRate));
        for (var i = 1; i <= frames; i++)
        {
            window.IsRendering = i == frames;
            step(delay > 0 ? delay / frames : 1.0 / Time.TargetFrameRate);
        }
        window.IsRendering = false;
        canvas.DestroyNow();

        var screenshot = window.TakeScreenshot();
        var centre = new Texture(width, height, caption);
        centre.Copy(screenshot.Pixels, screenshot.Width, (width - screenshot.Width) / 2, (height - screenshot.Height) / 2);
        return centre;
    }

    /// <summary>Arranges images side by side, row by row.</summary>
    public Texture CreateSheet(IReadOnlyList<Texture> images)
    {
        if (images.Count == 1) return images[0];
        var (sheetWidth, sheetHeight) = GetSheetSize(images.Count);
        var sheet = new Texture(sheetWidth, sheetHeight, "sheet");
        for (var i = 0; i < images.Count; i++)
            sheet.Copy(images[i].Pixels, width, i % columns * (width + Gap), sheetHeight - height - i / columns * (height + Gap));
        return sheet;
    }

    (int Width, int Height) GetSheetSize(int count)
    {
        var rows = (count + columns - 1) / columns;
        return (columns * (width + Gap) - Gap, rows * (height + Gap) - Gap);
    }

    bool FitsInTexture(int count)
    {
        var (sheetWidth, sheetHeight) = GetSheetSize(count);
        return sheetWidth <= Texture.MaxSize && sheetHeight <= Texture.MaxSize && (long)sheetWidth * sheetHeight <= Texture.MaxPixels;
    }

    public void Dispose() => window.Dispose();
}
