using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// Lets the bone that it stands on swing behind its object's movements, on top of what an animator does: ears, hair, a tail.
/// </summary>
[LateOrder(-100)]
public sealed class SpringBone : Component
{
    /// <summary>A jump longer than this, in units, is no movement to swing from.</summary>
    const float TeleportDistance = 2;
    const float MaxStepSeconds = 1 / 60f;

    /// <summary>How strongly the bone is drawn back to its place, and how soon it comes to rest.</summary>
    public float Stiffness = 120, Damping = 8;

    /// <summary>The way from the bone to its tip, in the bone's own space.</summary>
    public Vector3 Tip = new(0, 0.3f, 0);

    /// <summary>The most degrees that it leans.</summary>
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
        // Without an animator nobody puts the bone back before it swings again.
        if (!isSwinging || Obj.LocalRotation != writtenRotation) animatedRotation = Obj.LocalRotation;
        Obj.LocalRotation = animatedRotation;
        var target = Obj.ToWorld(Tip);
        if (!isSwinging || Vector3.Distance(target, tipPosition) > TeleportDistance)
        {
            (tipPosition, velocity) = (target, default);
            isSwinging = true;
        }
        Follow(target);
        var turn = Space.RotationBetween(target - Obj.Position, tipPosition - Obj.Position);
        var angle = float.RadiansToDegrees(2 * MathF.Acos(Math.Clamp(MathF.Abs(turn.W), 0, 1)));
        if (angle > Limit) turn = Quaternion.Slerp(Quaternion.Identity, turn, Limit / angle);
        Obj.Rotation = turn * Obj.Rotation;
        writtenRotation = Obj.LocalRotation;
    }

    /// <summary>Moves the tip on towards the place that it would have at rest.</summary>
    void Follow(Vector3 target)
    {
        for (var left = Time.Delta; left > 0; left -= MaxStepSeconds)
        {
            var step = MathF.Min(left, MaxStepSeconds);
            velocity += (target - tipPosition) * (Stiffness * step);
            velocity *= MathF.Exp(-Damping * step);
            tipPosition += velocity * step;
        }
    }
}
