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
    const float Jump = 2;
    const float LongestStep = 1 / 60f;

    /// <summary>How strongly the bone is drawn back to its place, and how soon it comes to rest.</summary>
    public float Stiffness = 120, Damping = 8;

    /// <summary>The way from the bone to its tip, in the bone's own space.</summary>
    public Vector3 Tip = new(0, 0.3f, 0);

    /// <summary>The most degrees that it leans.</summary>
    public float Limit = 40;

    Quaternion posed, written;
    Vector3 tip, velocity;
    bool swings;

    protected internal override void WhenEnabled() => swings = false;

    protected internal override void WhenDisabled()
    {
        if (swings && Obj.LocalRotation == written) Obj.LocalRotation = posed;
    }

    protected internal override void LateFrame()
    {
        // Without an animator nobody puts the bone back before it swings again.
        if (!swings || Obj.LocalRotation != written) posed = Obj.LocalRotation;
        Obj.LocalRotation = posed;
        var target = Obj.ToWorld(Tip);
        if (!swings || Vector3.Distance(target, tip) > Jump)
        {
            (tip, velocity) = (target, default);
            swings = true;
        }
        Follow(target);
        var turn = Space.Between(target - Obj.Position, tip - Obj.Position);
        var angle = float.RadiansToDegrees(2 * MathF.Acos(Math.Clamp(MathF.Abs(turn.W), 0, 1)));
        if (angle > Limit) turn = Quaternion.Slerp(Quaternion.Identity, turn, Limit / angle);
        Obj.Rotation = turn * Obj.Rotation;
        written = Obj.LocalRotation;
    }

    /// <summary>Moves the tip on towards the place that it would have at rest.</summary>
    void Follow(Vector3 target)
    {
        for (var left = Time.Delta; left > 0; left -= LongestStep)
        {
            var step = MathF.Min(left, LongestStep);
            velocity += (target - tip) * (Stiffness * step);
            velocity *= MathF.Exp(-Damping * step);
            tip += velocity * step;
        }
    }
}
