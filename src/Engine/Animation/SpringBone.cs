using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// A component that makes the bone on its object lag behind movements and spring back, on top of the animation: for ears, hair or a tail.
/// </summary>
[LateOrder(-100)]
public sealed class SpringBone : Component
{
    /// <summary>If the tip is farther than this from its rest position, the object was teleported, and the bone doesn't swing.</summary>
    const float TeleportDistance = 2;
    const float MaxStepSeconds = 1 / 60f;

    /// <summary>Strength and damping of the spring that pulls the bone back to its rest position.</summary>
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
        // If nothing else has rotated the bone since the last frame, undo the last swing before adding a new one.
        if (!isSwinging || Obj.LocalRotation != writtenRotation) animatedRotation = Obj.LocalRotation;
        Obj.LocalRotation = animatedRotation;
        var target = Obj.ToWorld(Tip);
        if (!isSwinging || Vector3.Distance(target, tipPosition) > TeleportDistance)
        {
            (tipPosition, velocity) = (target, default);
            isSwinging = true;
        }
        MoveTip(target);
        var swing = Space.RotationBetween(target - Obj.Position, tipPosition - Obj.Position);
        var angle = float.RadiansToDegrees(2 * MathF.Acos(Math.Clamp(MathF.Abs(swing.W), 0, 1)));
        if (angle > Limit) swing = Quaternion.Slerp(Quaternion.Identity, swing, Limit / angle);
        Obj.Rotation = swing * Obj.Rotation;
        writtenRotation = Obj.LocalRotation;
    }

    /// <summary>Moves the tip towards its rest position like a damped spring.</summary>
    void MoveTip(Vector3 target)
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
