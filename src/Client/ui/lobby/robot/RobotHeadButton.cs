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

    Vector3 myFirstTouchPos;
    double myLastTime;

    protected override void HandleOnMouseDown()
    {
        base.HandleOnMouseDown();
        (myLastTime, myFirstTouchPos) = (Time.Seconds, PointerInWorld());
    }

    protected override void HandleOnMouseUp()
    {
        base.HandleOnMouseUp();
        if (Time.Seconds - myLastTime > myDragTime) return;
        var way = PointerInWorld() - myFirstTouchPos;
        if (MathF.Abs(way.X) < myMinDragDistance.X || MathF.Abs(way.Y) < myMinDragDistance.Y) return;
        RobotAnimator.Instance?.PlayAnimation(way.X < 0 ? myAnimRotateLeft : myAnimRotateRight, myAnimRotateLayer);
    }

    static Vector3 PointerInWorld() => Camera.Main?.FromScreen(new(Input.Pointer, Depth)) ?? default;
}
