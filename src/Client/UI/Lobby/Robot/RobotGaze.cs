using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Behaviour that makes the robot look at the pointer while it has nothing else to do: its head turns, and its eyes move a little further.
/// If the pointer doesn't move for some time, the robot looks at the player again.
/// </summary>
public sealed class RobotGaze : Component
{
    public SceneObject myHead;

    /// <summary>States in which the robot looks at the pointer.</summary>
    public List<string> myStates = [];

    /// <summary>Maximum rotation of the head in degrees, vertically and horizontally.</summary>
    public Vector2 myMaxTurn = new(9, 16);

    /// <summary>Maximum offset of the face's texture.</summary>
    public Vector2 myMaxSlide = new(0.012f, 0.02f);

    /// <summary>Distance between head and pointer, in interface units, at which the robot turns as far as it can.</summary>
    public float myFullTurnDistance = 520;

    /// <summary>Seconds after which the robot no longer looks at a pointer that doesn't move.</summary>
    public float myIdleSeconds = 4;

    Animator animator = null!;
    Vector2 gaze, pointer;
    float weight;
    double lastPointerMove = double.MinValue;

    protected override void WhenCreated() => animator = Obj.Get<Animator>()!;

    protected override void LateFrame()
    {
        if (Camera.Main is not { } camera) return;
        if (Input.PointerPosition != pointer) (pointer, lastPointerMove) = (Input.PointerPosition, Time.Seconds);
        gaze += (GetTargetGaze(camera) - gaze) * (1 - MathF.Exp(-Time.Delta * 7));

        var isFree = myStates.Contains(animator.GetCurrentState().Name) && !animator.IsFading();
        weight = Math.Clamp(weight + (isFree ? 1 : -1) * Time.Delta * 4, 0, 1);
        if (weight == 0) return;
        // Turn the head from the pose that the animator has just set. Left and right are swapped, because the robot faces the player.
        myHead.LocalRotation *= Space.Rotation(-gaze.Y * myMaxTurn.X * weight, -gaze.X * myMaxTurn.Y * weight, 0);
        if (RobotEmoji.Instance is { } face) face.GazeOffset = new Vector2(-gaze.X, -gaze.Y) * myMaxSlide * weight;
    }

    /// <summary>Returns the direction in which to look, to the right and up. At a length of 1, the robot turns as far as it can.</summary>
    Vector2 GetTargetGaze(Camera camera)
    {
        if (Time.Seconds - lastPointerMove >= myIdleSeconds) return Vector2.Zero;
        var head = camera.ToScreen(myHead.Position);
        var direction = (pointer - new Vector2(head.X, head.Y)) / myFullTurnDistance;
        return direction.Length() > 1 ? Vector2.Normalize(direction) : direction;
    }
}
