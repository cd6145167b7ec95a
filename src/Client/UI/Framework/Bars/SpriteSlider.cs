using System.Numerics;
using Engine;

namespace Client;

/// <summary>Shortens its picture to a share of the full length; the edge at which it starts stays where it is.</summary>
public sealed class SpriteSlider : Component
{
    public enum SpriteSliderType { Scale, Trim }
    public enum Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

    /// <summary>Squeezed, or cut off.</summary>
    public SpriteSliderType type;

    /// <summary>Where it grows to. What is cut off grows only to the right or upwards.</summary>
    public Direction direction;

    /// <summary>Its share, from 0 to 1.</summary>
    public float value = 1;

    /// <summary>The full size: measured if it is cut off, else named.</summary>
    public float myWidth, myHeight;

    Vector3 myPosition;

    protected override void WhenCreated()
    {
        myPosition = Obj.LocalPosition;
        if (type == SpriteSliderType.Scale) return;
        direction &= Direction.BottomToTop;
        (myWidth, myHeight) = (Obj.Area!.Width, Obj.Area.Height);
    }

    protected override void EachFrame() => Apply();

    public void Apply()
    {
        var lies = direction is Direction.LeftToRight or Direction.RightToLeft;
        var growsBack = direction is Direction.RightToLeft or Direction.TopToBottom;
        var length = lies ? myWidth : myHeight;
        var shift = length * (value - 1) / 2 * (growsBack ? -1 : 1);
        if (type == SpriteSliderType.Scale) Obj.LocalScale = lies ? new(value, 1, 1) : new(1, value, 1);
        else (Obj.Area!.Width, Obj.Area.Height) = lies ? (myWidth * value, myHeight) : (myWidth, myHeight * value);
        Obj.LocalPosition = myPosition + (lies ? new Vector3(shift, 0, 0) : new(0, shift, 0));
    }
}
