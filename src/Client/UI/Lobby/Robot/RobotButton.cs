using System.Numerics;
using Engine;

namespace Client;

/// <summary>A part of the robot that can be pressed. It needs the robot awake, but not the rest of the lobby.</summary>
public class RobotButton : LobbyModelButton
{
    /// <summary>The state while it is pressed; the one for the release has "_up" behind its name.</summary>
    public string myClickAnim = "";
    public bool myPlayClickUp = true;
    public int myAnimLayer;

    /// <summary>Where it is while the robot keeps still.</summary>
    public Vector3 RestPosition { get; private set; }

    static bool IsAwake => LobbyRobotController.Instance is { myScreenOpen: true };

    protected override void WhenCreated()
    {
        base.WhenCreated();
        // No motion has begun yet.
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

    /// <summary>Where a point of the world lies as the player sees it: to the right and up, in the world's units.</summary>
    protected static Vector2 ToViewPlane(Vector3 point) =>
        Camera.Main is { } camera ? new(Vector3.Dot(point, camera.Obj.Right), Vector3.Dot(point, camera.Obj.Up)) : default;

    /// <summary>Where the pointer is, seen alike, at some distance from the camera.</summary>
    protected static Vector2 PointerToViewPlane(float depth) =>
        Camera.Main is { } camera ? ToViewPlane(camera.FromScreen(new(Input.PointerPosition, depth))) : default;

    void Play(string end)
    {
        if (myClickAnim != "") RobotAnimator.Instance?.PlayAnimation(myClickAnim + end, myAnimLayer);
    }
}
