using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// A component that makes the bone on its object swing behind the object's movements, in
/// addition to the animator: for ears, hair or a tail.
/// </summary>
[LateOrder(-100)]
public sealed class SpringBone : Component
{
    /// <summary>A movement of more units than this in one frame is a teleport and doesn't make the bone swing.</summary>
    const float TeleportDistance = 2;
    const float MaxStepSeconds = 1 / 60f;

    /// <summary>How strongly the bone is pulled back to its rest position, and how quickly the swinging dies down.</summary>
    public float Stiffness = 120, Damping = 8;

    /// <summary>The position of the bone's tip in the bone's local space.</summary>
    public Vector3 Tip = new(0, 0.3f, 0);

    /// <summary>The maximum deflection, in degrees.</summary>
    public float Limit = 40;

    Quaternion animatedRotation, writtenRotation;
    Vector3 tipPosition, velocity;
    bool isSwinging;

    protected internal override void WhenEnabled() => isSwinging = false;

    protected internal override void WhenDisabled()
    {
        if (isSwinging && Obj.LocalRotation == writtenRotation) Obj.LocalRotation = animatedRotation;
    }

    protected internal override void LateFrame()
    {
        // Without an animator nothing resets the bone between frames, so its last swing must be undone first.
        if (!isSwinging || Obj.LocalRotation != writtenRotation) animatedRotation = Obj.LocalRotation;
        Obj.LocalRotation = animatedRotation;
        var target = Obj.ToWorld(Tip);
        if (!isSwinging || Vector3.Distance(target, tipPosition) > TeleportDistance)
        {
            (tipPosition, velocity) = (target, default);
            isSwinging = true;
        }
        Follow(target);
        var swing = Space.RotationBetween(target - Obj.Position, tipPosition - Obj.Position);
        var angle = float.RadiansToDegrees(2 * MathF.Acos(Math.Clamp(MathF.Abs(swing.W), 0, 1)));
        if (angle > Limit) swing = Quaternion.Slerp(Quaternion.Identity, swing, Limit / angle);
        Obj.Rotation = swing * Obj.Rotation;
        writtenRotation = Obj.LocalRotation;
    }

    /// <summary>Moves the tip towards its rest position like a damped spring.</summary>
    void Follow(Vector3 target)
    {
        for (var remaining = Time.Delta; remaining > 0; remaining -= MaxStepSeconds)
        {
            var step = MathF.Min(remaining, MaxStepSeconds);
            velocity += (target - tipPosition) * (Stiffness * step);
            velocity *= MathF.Exp(-Damping * step);
            tipPosition += velocity * step;
        }
    }
}
