/*
 * Gives all listed elements the active or the inactive colour, depending on the state passed to
 * SetValue.
 */
using Base;
using Engine;

namespace Client;

/// <summary>Changes the colours of elements while a toggle is on.</summary>
public sealed class ToggleColor : ToggleMember
{
    public Element[] myGraphics = [];
    public Colour myActiveColor = Colour.White, myActiveOutlineColor, myDeactiveColor = Colour.White, myDeactiveOutlineColor;

    public override void SetValue(bool isOn)
    {
        foreach (var graphic in myGraphics)
        {
            graphic.Colour = isOn ? myActiveColor : myDeactiveColor;
            // Only texts that already have an outline get an outline colour, so none is switched
            // on here.
            if (graphic is Text { HasOutline: true } text) text.OutlineColour = isOn ? myActiveOutlineColor : myDeactiveOutlineColor;
        }
    }
}
