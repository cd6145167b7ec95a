using System.Numerics;
using Engine;

namespace Client;

/// <summary>The robot's head turns round when somebody swipes over it quickly.</summary>
public sealed class RobotHeadButton : RobotButton
{
    const float Depth = 10;

    /// <summary>How far the swipe must go each way, in the world, and in how many seconds.</summary>
    public Vector2 myMinDragDistance;
    public float myDragTime = 0.4f;

    public string myAnimRotateLeft = "", myAnimRotateRight = "";
    public int myAnimRotateLayer;

    Vector2 myFirstTouchPos;
    double myLastTime;

    protected override void HandleOnMouseDown()
    {
        base.HandleOnMouseDown();
        (myLastTime, myFirstTouchPos) = (Time.Seconds, PointerToViewPlane(Depth));
    }

    protected override void HandleOnMouseUp()
    {
        base.HandleOnMouseUp();
        if (Time.Seconds - myLastTime > myDragTime) return;
        var way = PointerToViewPlane(Depth) - myFirstTouchPos;
        if (MathF.Abs(way.X) < myMinDragDistance.X || MathF.Abs(way.Y) < myMinDragDistance.Y) return;
        RobotAnimator.Instance?.PlayAnimation(way.X < 0 ? myAnimRotateLeft : myAnimRotateRight, myAnimRotateLayer);
    }
}
