using System.Numerics;
using Engine;

namespace Client;

/// <summary>Progress bar that shortens an image to a fraction of its length. The edge at which the bar starts stays in place.</summary>
public sealed class SpriteSlider : Component
{
    public enum SpriteSliderType { Scale, Trim }
    public enum Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

    /// <summary>How the bar is shortened: by scaling the object or by changing its size.</summary>
    public SpriteSliderType type;

    /// <summary>Direction in which the bar grows. A trimmed bar can only grow to the right or upwards.</summary>
    public Direction direction;

    /// <summary>Filled fraction, from 0 to 1.</summary>
    public float value = 1;

    /// <summary>Size of the full bar. Trimmed bars measure it when they are created; scaled bars need it to be set.</summary>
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
        var isHorizontal = direction is Direction.LeftToRight or Direction.RightToLeft;
        var isReversed = direction is Direction.RightToLeft or Direction.TopToBottom;
        var length = isHorizontal ? myWidth : myHeight;
        var shift = length * (value - 1) / 2 * (isReversed ? -1 : 1);
        if (type == SpriteSliderType.Scale) Obj.LocalScale = isHorizontal ? new(value, 1, 1) : new(1, value, 1);
        else (Obj.Area!.Width, Obj.Area.Height) = isHorizontal ? (myWidth * value, myHeight) : (myWidth, myHeight * value);
        Obj.LocalPosition = myPosition + (isHorizontal ? new Vector3(shift, 0, 0) : new(0, shift, 0));
    }
}
