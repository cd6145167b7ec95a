using System.Numerics;
using Engine;

namespace Client;

/// <summary>Screen of the robot. The robot's eyes follow a finger on it, and shaking the finger makes the robot dizzy.</summary>
public sealed class RobotScreenButton : RobotButton
{
    /// <summary>Seconds until the eyes start to follow the finger.</summary>
    public float myStareDelay = 0.3f;

    /// <summary>Point in the middle between the eyes.</summary>
    public SceneObject myEyeBound;

    public float
        myMaxEyeSight = 1, // Distance between finger and eyes at which the pupils have moved as far as they can.
        myStareRadius = 0.01f; // Maximum movement of the pupils.

    /// <summary>
    /// The finger must move out at least as far as the first offset, and then back to within the second one. Each of these movements
    /// counts, and <see cref="myShakeTimes"/> of them within <see cref="myShakeTime"/> seconds make the robot dizzy.
    /// </summary>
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
        var direction = myPreTouchPos - ToViewPlane(myEyeBound.Position);
        var radius = myStareRadius * MathF.Min(direction.Length(), myMaxEyeSight) / myMaxEyeSight;
        // Invert the direction, because the eyes move against the offset of their texture.
        var offset = direction.Length() > 0 ? -Vector2.Normalize(direction) * radius : Vector2.Zero;
        RobotEmoji.Instance?.ShowEmoji(RobotEmoji.EMOJI_STARE, offset);
        RobotAnimator.Instance?.ResetIdleLastTime();
    }

    void Shake()
    {
        if (!myShake) return;
        var distance = Vector2.Abs(myPreTouchPos - myFirstTouchPos);
        var isOut = distance.X >= myShakeOffset.X && distance.Y >= myShakeOffset.Y;
        var isBack = distance.X <= myShakeBackOffset.X && distance.Y <= myShakeBackOffset.Y;
        if (myShakeCount % 2 == 0 && isOut) myShakeCount++;
        if (myShakeCount % 2 == 1 && isBack) myShakeCount++;
        if (myShakeCount < myShakeTimes) return;
        myShake = false;
        myShakeCoroutine?.Stop();
        RobotAnimator.Instance?.PlayAnimation(myShakeAnim, myShakeAnimLayer);
    }
}
