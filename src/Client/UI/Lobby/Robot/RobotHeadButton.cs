using System.Numerics;
using Engine;

namespace Client;

/// <summary>Head of the robot, which spins when the player swipes over it quickly.</summary>
public sealed class RobotHeadButton : RobotButton
{
    const float Depth = 10;

    /// <summary>Minimum length of the swipe on each axis, in world units.</summary>
    public Vector2 myMinDragDistance;

    /// <summary>Maximum duration of the swipe, in seconds.</summary>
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
        var swipe = PointerToViewPlane(Depth) - myFirstTouchPos;
        if (MathF.Abs(swipe.X) < myMinDragDistance.X || MathF.Abs(swipe.Y) < myMinDragDistance.Y) return;
        RobotAnimator.Instance?.PlayAnimation(swipe.X < 0 ? myAnimRotateLeft : myAnimRotateRight, myAnimRotateLayer);
    }
}
