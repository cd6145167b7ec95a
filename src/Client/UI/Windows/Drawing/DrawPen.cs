using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>The cursor, which shows the position and the colour of the pen.</summary>
public sealed class DrawPen : Component, INeedsArea
{
    /// <summary>A frame around the pixel under the pen.</summary>
    public SceneObject myDot;
    public Image myPenImage, myDotImage;

    public void Place(Vector2 position, Vector2 pixelSize)
    {
        Obj.Area!.AnchoredPosition = position;
        myDot.Area!.SizeDelta = pixelSize + new Vector2(6);
    }

    /// <summary>Shows the pen's colour. A transparent pen is shown as white.</summary>
    public void SetPenColor(Colour colour) => myPenImage.Colour = myDotImage.Colour = colour.A > 0 ? colour : Colour.White;
}
