using System.Numerics;
using Engine;

namespace Client;

/// <summary>The robot's eyes follow a finger on its screen, and it gets dizzy when the finger shakes it.</summary>
public sealed class RobotScreenButton : RobotButton
{
    /// <summary>Seconds until it begins to stare.</summary>
    public float myStareDelay = 0.3f;

    /// <summary>The middle between the eyes.</summary>
    public SceneObject myEyeBound;

    /// <summary>The distance from which on the pupils move no farther, and how far they move then.</summary>
    public float myMaxEyeSight = 1, myStareRadius = 0.01f;

    /// <summary>A shake goes at least this far out and then back to this near, so often within some seconds.</summary>
    public Vector2 myShakeOffset, myShakeBackOffset;
    public float myShakeTime = 2;
    public int myShakeTimes = 6;
    public string myShakeAnim = "";
    public int myShakeAnimLayer;

    Routine? myStareCoroutine, myShakeCoroutine;
    bool myStaring, myShake;
    int myShakeCount;
    float myMousePosZ;
    Vector2 myPreTouchPos, myFirstTouchPos;

    protected override void Init()
    {
        base.Init();
        myMousePosZ = Camera.Main?.ToScreen(myEyeBound.Position).Z ?? 0;
    }

    protected override void HandleOnMouseDown()
    {
        base.HandleOnMouseDown();
        myStaring = myShake = true;
        myShakeCount = 0;
        myPreTouchPos = myFirstTouchPos = PointerToViewPlane(myMousePosZ);
        myStareCoroutine = this.After(myStareDelay, Stare);
        myShakeCoroutine = this.After(myShakeTime, () => myShake = false);
    }

    protected override void HandleOnMouseDrag()
    {
        base.HandleOnMouseDrag();
        var pointer = PointerToViewPlane(myMousePosZ);
        if (!myStaring || pointer == myPreTouchPos) return;
        myPreTouchPos = pointer;
        Stare();
        Shake();
    }

    protected override void HandleOnMouseUp()
    {
        base.HandleOnMouseUp();
        myStareCoroutine?.Stop();
        myShakeCoroutine?.Stop();
        StopStaring();
        myShake = false;
    }

    public override void DeactiveButton()
    {
        StopStaring();
        base.DeactiveButton();
    }

    void StopStaring()
    {
        myStaring = false;
        if (myShakeCount < myShakeTimes) RobotEmoji.Instance?.ShowEmoji(RobotEmoji.EMOJI_NORMAL, true);
    }

    void Stare()
    {
        if (myShakeCount >= myShakeTimes) return;
        var way = myPreTouchPos - ToViewPlane(myEyeBound.Position);
        var radius = myStareRadius * MathF.Min(way.Length(), myMaxEyeSight) / myMaxEyeSight;
        // The face moves against the offset of its picture.
        var offset = way.Length() > 0 ? -Vector2.Normalize(way) * radius : Vector2.Zero;
        RobotEmoji.Instance?.ShowEmoji(RobotEmoji.EMOJI_STARE, offset);
        RobotAnimator.Instance?.ResetIdleLastTime();
    }

    void Shake()
    {
        if (!myShake) return;
        var way = Vector2.Abs(myPreTouchPos - myFirstTouchPos);
        var isOut = way.X >= myShakeOffset.X && way.Y >= myShakeOffset.Y;
        var isBack = way.X <= myShakeBackOffset.X && way.Y <= myShakeBackOffset.Y;
        if (myShakeCount % 2 == 0 && isOut) myShakeCount++;
        if (myShakeCount % 2 == 1 && isBack) myShakeCount++;
        if (myShakeCount < myShakeTimes) return;
        myShake = false;
        myShakeCoroutine?.Stop();
        RobotAnimator.Instance?.PlayAnimation(myShakeAnim, myShakeAnimLayer);
    }
}
