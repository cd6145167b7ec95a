using Engine;

namespace Client;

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
        sign.Get<RobotSign>()!.AttachTo(robot.GetButton(myCorner), myCorner);
        // Tab goes from the left one to the right one, whichever has come first.
        sign.SiblingIndex = layer.Obj.Children.Count(other => other.Get<RobotSign>()?.Corner < myCorner);
    }

    protected override void WhenDisabled()
    {
        sign.OrNull()?.Destroy();
        sign = null;
    }
}
