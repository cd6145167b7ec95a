using Engine;

namespace Client;

/// <summary>Component that shows a sign on a button of the robot while it is enabled.</summary>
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
        // Keep the signs in order, so that Tab goes from left to right.
        sign.SiblingIndex = layer.Obj.Children.Count(other => other.Get<RobotSign>()?.Corner < myCorner);
    }

    protected override void WhenDisabled()
    {
        sign.OrNull()?.Destroy();
        sign = null;
    }
}
