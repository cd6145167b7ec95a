using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// The robot looks after the pointer while it has nothing else to do: the head turns, and the face slides a little further. When the
/// pointer rests for long, it looks at the player again.
/// </summary>
public sealed class RobotGaze : Component
{
    public SceneObject myHead;

    /// <summary>The states in which it has time to look.</summary>
    public List<string> myStates = [];

    /// <summary>Degrees that the head turns at most: down or up, and aside.</summary>
    public Vector2 myMaxTurn = new(9, 16);

    /// <summary>How far the face slides at most.</summary>
    public Vector2 myMaxSlide = new(0.012f, 0.03f);

    /// <summary>The distance on the screen, in interface units, from which on it looks no farther aside.</summary>
    public float myFullTurnDistance = 520;

    /// <summary>Seconds after which a resting pointer is no longer looked at.</summary>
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

        var hasTime = myStates.Contains(animator.Current().Name) && !animator.IsFading();
        weight = Math.Clamp(weight + (hasTime ? 1 : -1) * Time.Delta * 4, 0, 1);
        if (weight == 0) return;
        // The animator has just posed the head for this frame. The robot faces the player, so his right is its left.
        myHead.LocalRotation *= Space.Rotation(-gaze.Y * myMaxTurn.X * weight, -gaze.X * myMaxTurn.Y * weight, 0);
        if (RobotEmoji.Instance is { } face) face.GazeOffset = new Vector2(-gaze.X, -gaze.Y) * myMaxSlide * weight;
    }

    /// <summary>Where it would like to look, to the right and up. At a length of 1 it looks as far aside as it can.</summary>
    Vector2 GetTargetGaze(Camera camera)
    {
        if (Time.Seconds - lastPointerMove >= myIdleSeconds) return Vector2.Zero;
        var head = camera.ToScreen(myHead.Position);
        var way = (pointer - new Vector2(head.X, head.Y)) / myFullTurnDistance;
        return way.Length() > 1 ? Vector2.Normalize(way) : way;
    }
}
