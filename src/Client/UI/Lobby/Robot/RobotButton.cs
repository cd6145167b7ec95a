using System.Numerics;
using Engine;

namespace Client;

/// <summary>Part of the robot that can be pressed as soon as the robot is awake, even if the rest of the lobby isn't ready.</summary>
public class RobotButton : LobbyModelButton
{
    /// <summary>State that is played on a press. The state for the release has the same name with "_up" at the end.</summary>
    public string myClickAnim = "";
    public bool myPlayClickUp = true;
    public int myAnimLayer;

    /// <summary>Position of the button while the robot stands still.</summary>
    public Vector3 RestPosition { get; private set; }

    static bool IsAwake => LobbyRobotController.Instance is { myScreenOpen: true };

    protected override void WhenCreated()
    {
        base.WhenCreated();
        // Store the position now, because no animation has moved the button yet.
        RestPosition = Obj.Position;
    }

    protected override void Init()
    {
        base.Init();
        if (!IsAwake || HasWindow) DeactiveButton();
    }

    public override void ActiveButton()
    {
        if (IsAwake && !HasWindow) Obj.Active = true;
    }

    protected override void HandleOnMouseDown() => Play("");

    protected override void HandleOnMouseUp()
    {
        if (myPlayClickUp) Play("_up");
    }

    /// <summary>Projects a point in the world onto the player's view plane. X points right and Y up, in world units.</summary>
    protected static Vector2 ToViewPlane(Vector3 point) =>
        Camera.Main is { } camera ? new(Vector3.Dot(point, camera.Obj.Right), Vector3.Dot(point, camera.Obj.Up)) : default;

    /// <summary>Projects the pointer, at a certain distance from the camera, onto the player's view plane.</summary>
    protected static Vector2 PointerToViewPlane(float depth) =>
        Camera.Main is { } camera ? ToViewPlane(camera.FromScreen(new(Input.PointerPosition, depth))) : default;

    void Play(string suffix)
    {
        if (myClickAnim != "") RobotAnimator.Instance?.PlayAnimation(myClickAnim + suffix, myAnimLayer);
    }
}
