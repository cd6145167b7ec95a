using Base;
using Engine;

namespace Client;

/// <summary>Grid lines between the pixels. Every eighth line is stronger.</summary>
public sealed class DrawGrid : Element
{
    public float myLineSize = 1;
    public Colour myLineColor = Colour.Parse("#2A20502E"), myBorderColor = Colour.Parse("#2A20506E");

    int left, bottom, count = 1;

    public DrawGrid() => Target = false;

    /// <summary>Sets the lower left pixel of the visible part, and how many pixels are visible in each direction.</summary>
    public void Init(int x, int y, int count) => (left, bottom, this.count) = (x, y, count);

    protected override void Paint(Painter painter)
    {
        // The width is rounded to whole pixels of the screen, so that no line disappears or looks thicker than the others.
        var (step, lineWidth) = (Rect.Width / count, MathF.Max(1, MathF.Round(myLineSize * Screen.Scale)) / Screen.Scale);
        for (var i = 1; i < count; i++)
        {
            painter.FillRect(new(Rect.X + i * step - lineWidth / 2, Rect.Y, lineWidth, Rect.Height), GetLineColour(left + i));
            painter.FillRect(new(Rect.X, Rect.Y + i * step - lineWidth / 2, Rect.Width, lineWidth), GetLineColour(bottom + i));
        }
    }

    Colour GetLineColour(int index) => index % 8 == 0 ? myBorderColor : myLineColor;
}
