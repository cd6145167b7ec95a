using Base;
using Engine;

namespace Client;

/// <summary>A gradient through several colours.</summary>
public sealed class ColorTape : Element
{
    const int Steps = 34;

    public ColorTape() => Target = false;

    public Colour[] Colours { get; set; } = [];

    protected override void Paint(Painter painter)
    {
        if (Colours.Length < 2) return;
        var width = Rect.Width / Steps;
        for (var i = 0; i < Steps; i++)
        {
            var position = (float)i / (Steps - 1) * (Colours.Length - 1);
            var index = Math.Min((int)position, Colours.Length - 2);
            painter.FillRect(new(Rect.X + i * width, Rect.Y, width, Rect.Height),
                Colour.Lerp(Colours[index], Colours[index + 1], position - index));
        }
    }
}
