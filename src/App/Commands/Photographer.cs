using Engine;

namespace App;

/// <summary>Takes pictures of what is shown, and puts several of them on one sheet.</summary>
sealed class Photographer : IDisposable
{
    /// <summary>A sheet is about as wide as a screen.</summary>
    const int SheetWidth = 1920, SheetHeight = 1080, Gap = 4;

    const float LetterHeight = 17;

    readonly GameWindow window;
    readonly Action<double> step;
    readonly int width, height, columns;

    /// <param name="step">Takes the game on by one frame.</param>
    /// <param name="count">How many pictures there will be on a sheet.</param>
    /// <param name="row">How many of them belong beside each other; 0 when that doesn't matter.</param>
    public Photographer(Options options, Action<double> step, int count = 1, int row = 0)
    {
        this.step = step;
        for (columns = row > 0 ? row : (int)Math.Ceiling(Math.Sqrt(count)); ; columns += row)
        {
            (width, height) = count == 1 || options.Has("size") ? options.Size : (SheetWidth / columns, SheetHeight / columns);
            // Where there are too many rows, several of them share a line.
            if (row == 0 || columns * columns >= count || HasRoom(count)) break;
        }
        while (!HasRoom(count)) (width, height) = (width * 9 / 10, height * 9 / 10);

        var zoom = options.Number("zoom", 1, least: 1, most: 6);
        // What is closer is drawn larger, and only its middle is taken.
        window = new GameWindow("Tumblix", (int)(width * zoom), (int)(height * zoom), hidden: true) { Draws = false };
    }

    /// <summary>Whether edges are smooth, which takes time.</summary>
    public bool Smooth { init => window.Samples = value ? 4 : 0; }

    /// <summary>Lets some time pass and does what a person would.</summary>
    /// <param name="steps">As in scripts, with semicolons between them.</param>
    public void Play(double after, string steps)
    {
        using var input = new WindowInput(window);
        var player = new ScriptPlayer(window, "--do", steps.Split(';', StringSplitOptions.TrimEntries), pictures: ".");
        for (var left = after; !player.IsOver; left -= 1.0 / Time.FrameRate)
        {
            step(1.0 / Time.FrameRate);
            if (left <= 0) player.Step();
        }
        if (player.Failure is { } failure) throw new OptionException(failure);
    }

    /// <summary>Lets some time pass and takes a picture.</summary>
    /// <param name="caption">What is written in its corner.</param>
    public Texture Take(double after, string caption = "")
    {
        var canvas = new SceneObject("Caption");
        canvas.Add<Canvas>().Order = int.MaxValue;
        var text = new SceneObject("Words", canvas).Add<Text>();
        text.Style = "name";
        text.Size = LetterHeight / Screen.Scale;
        text.Content = caption;
        text.Rich = false;
        (text.Align, text.Place) = (TextAlign.Left, TextPlace.Bottom);
        text.Obj.Area!.SizeDelta = new System.Numerics.Vector2(width - 12, height - 8) / Screen.Scale;

        // Nobody looks at the frames between two pictures. The last one is drawn.
        var frames = Math.Max(1, (int)Math.Round(after * Time.FrameRate));
        for (var i = 1; i <= frames; i++)
        {
            window.Draws = i == frames;
            step(after > 0 ? after / frames : 1.0 / Time.FrameRate);
        }
        window.Draws = false;
        canvas.DestroyNow();

        var whole = window.TakePicture();
        var middle = new Texture(width, height, caption);
        middle.Copy(whole.Pixels, whole.Width, (width - whole.Width) / 2, (height - whole.Height) / 2);
        return middle;
    }

    /// <summary>Puts pictures beside each other, row by row.</summary>
    public Texture Sheet(IReadOnlyList<Texture> pictures)
    {
        if (pictures.Count == 1) return pictures[0];
        var (wide, high) = SheetOf(pictures.Count);
        var sheet = new Texture(wide, high, "sheet");
        for (var i = 0; i < pictures.Count; i++)
            sheet.Copy(pictures[i].Pixels, width, i % columns * (width + Gap), high - height - i / columns * (height + Gap));
        return sheet;
    }

    (int Width, int Height) SheetOf(int count) => (columns * (width + Gap) - Gap, (count + columns - 1) / columns * (height + Gap) - Gap);

    bool HasRoom(int count)
    {
        var (wide, high) = SheetOf(count);
        return wide <= Texture.MaxSize && high <= Texture.MaxSize && (long)wide * high <= Texture.MaxDots;
    }

    public void Dispose() => window.Dispose();
}
