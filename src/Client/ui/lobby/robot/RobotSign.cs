using Engine;

namespace Client;

/// <summary>The corner buttons of the robot, as the player sees them: left, right, top, bottom.</summary>
public enum RobotCorner { LT, RT, LB, RB }

/// <summary>
/// An element that lies over a button of the robot and says what it does. Pressing the one is pressing the other, and both are there at the
/// same times.
/// </summary>
public sealed class RobotSign : Component, INeedsArea
{
    /// <summary>Fades with the robot's button.</summary>
    public Group myGroup;
    public Button myButton;

    bool pressed;

    public RobotButton? Target { get; set; }

    protected override void WhenCreated()
    {
        myButton.Clicked += () => Target?.FireButtonClick();
        myButton.StateChanged += () =>
        {
            if (myButton.IsPressed == pressed) return;
            pressed = myButton.IsPressed;
            if (pressed) Target?.TouchDown();
            else Target?.TouchUp();
        };
    }

    protected override void LateFrame()
    {
        if (!Target.IsAlive() || Camera.Main is not { } camera) return;
        var place = camera.ToScreen(Target.Obj.Parent!.Position);
        Obj.Position = Canvas.ToWorld(new(place.X, place.Y));
        myGroup.Target = Target.Obj.Active;
        myGroup.Opacity = Math.Clamp(myGroup.Opacity + (Target.Obj.Active ? 1 : -1) * Time.UnscaledDelta * 6, 0, 1);
        if (myButton.Interactable != Target.enableButton) myButton.Interactable = Target.enableButton;
    }
}

/// <summary>Puts a sign on a button of the robot for as long as it is in play.</summary>
public sealed class RobotSignMaker : Component
{
    public RobotCorner myCorner;

    /// <summary>The template of the sign.</summary>
    public SceneObject mySign;

    SceneObject? sign;

    protected override void WhenEnabled()
    {
        if (RobotSignLayer.Instance is not { } layer || LobbyRobotController.Instance is not { } robot) return;
        sign = mySign.Copy(layer.Obj);
        sign.Get<RobotSign>()!.Target = myCorner switch
        {
            RobotCorner.LT => robot.myBtnLT, RobotCorner.RT => robot.myBtnRT, RobotCorner.LB => robot.myBtnLB, _ => robot.myBtnRB,
        };
    }

    protected override void WhenDisabled()
    {
        sign.OrNone()?.Destroy();
        sign = null;
    }
}

/// <summary>Holds the signs, below all other elements.</summary>
public sealed class RobotSignLayer : Component, INeedsArea
{
    public static RobotSignLayer? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
