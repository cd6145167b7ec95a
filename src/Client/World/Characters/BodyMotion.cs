using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Makes a toy look as if it had weight: it leans into turns, leans back and squashes when it stops, and sinks into water. Its steps make
/// sounds and raise dust. Only the body is moved, never the toy itself.
/// </summary>
[LateOrder(-150)]
public sealed class BodyMotion : Component
{
    /// <summary>A longer distance within one frame doesn't count as movement.</summary>
    const float TeleportDistance = 0.6f;

    /// <summary>Delay with which the mass of the body follows its feet.</summary>
    const float LagSeconds = 0.12f;

    /// <summary>Slower toys don't skid.</summary>
    const float MinSkidSpeed = 2;

    const int SkidDust = 5;

    /// <summary>Duration of a fall from the sky, in seconds.</summary>
    const float DropSeconds = 1.4f;

    /// <summary>The strength of the hop before a fall. It keeps the toy in the air until the plane has flown on below it.</summary>
    const float HopStrength = 22;

    /// <summary>Seconds that another character takes to lift the toy over its head.</summary>
    const float LiftSeconds = 0.15f;

    Vector3 lastPosition, smoothedVelocity, liftedFrom, droppedFrom;
    float pitch, roll, squash, depth, pitchSpeed, rollSpeed, squashSpeed, depthSpeed;
    float fallTime = DropSeconds, liftTime = LiftSeconds;
    int lastStep = -1;
    bool wasSliding;

    public MyCharacter myCharacter;
    public Animator myAnimator;
    public AudioSource myAudioSource;
    public Particles? myDust;

    /// <summary>Holds the marks around the toy's feet, which lie on the ground or float on water.</summary>
    public SceneObject? myGround;

    /// <summary>The effect of landing after a fall from the sky.</summary>
    public SceneObject? myLandingTrigger;

    /// <summary>Degrees by which the toy leans for each unit per second that its body lags behind.</summary>
    public float myLean = 3.5f;
    public float myMaxLean = 12;

    /// <summary>The fraction of its height that the toy loses when it stops from full speed.</summary>
    public float mySquash = 0.14f;

    /// <summary>The height of the body above the toy's position during a fall from the sky, otherwise 0.</summary>
    public float FallHeight => IsFalling ? FallOffset.Y : 0;

    bool IsFalling => fallTime < DropSeconds;

    /// <summary>The offset of a falling body from the toy's position.</summary>
    Vector3 FallOffset
    {
        get
        {
            var progress = fallTime / DropSeconds;
            return (droppedFrom - myCharacter.Obj.Position) * (1 - progress) + Vector3.UnitY * (HopStrength * progress * (1 - progress));
        }
    }

    /// <summary>Makes the body fall from a position in the sky to where the toy already stands.</summary>
    public void Drop(Vector3 from)
    {
        (droppedFrom, fallTime) = (from, 0);
        // Move the body now, because it may already have been updated in this frame.
        UpdatePosition();
    }

    /// <summary>Makes the body rise from a position to where the toy is already being held.</summary>
    public void Lift(Vector3 from) => (liftedFrom, liftTime) = (from, 0);

    protected override void WhenEnabled() => (lastPosition, smoothedVelocity) = (myCharacter.Obj.Position, Vector3.Zero);

    protected override void LateFrame()
    {
        if (Time.Delta <= 0) return;
        var obj = myCharacter.Obj;
        var movement = obj.Position - lastPosition;
        lastPosition = obj.Position;
        var velocity = movement.LengthSquared() > TeleportDistance * TeleportDistance ? Vector3.Zero : movement / Time.Delta;
        smoothedVelocity = Vector3.Lerp(smoothedVelocity, velocity, 1 - MathF.Exp(-Time.Delta / LagSeconds));
        var pull = Space.Rotate(Quaternion.Inverse(obj.Rotation), velocity - smoothedVelocity);

        pitch = DampedSpring.Step(pitch, Math.Clamp(pull.Z * myLean, -myMaxLean, myMaxLean), ref pitchSpeed, 0.08f, Time.Delta);
        roll = DampedSpring.Step(roll, Math.Clamp(-pull.X * myLean, -myMaxLean, myMaxLean), ref rollSpeed, 0.08f, Time.Delta);
        squash = DampedSpring.Step(squash, Math.Clamp(-pull.Z * mySquash / 4, -mySquash / 2, mySquash), ref squashSpeed, 0.07f, Time.Delta);
        var isLeaning = MathF.Abs(pitch) + MathF.Abs(roll) > 0.01f;
        if (isLeaning || Obj.LocalRotation != Quaternion.Identity) Obj.LocalRotation = Space.Rotation(pitch, 0, roll);
        // The body gets wider as it gets flatter, so that its volume stays the same.
        var height = 1 - squash;
        Obj.LocalScale = new(1 / MathF.Sqrt(height), height, 1 / MathF.Sqrt(height));

        var surface = MapView.SurfaceAt(obj.Position);
        UpdateFall();
        // A toy on the plane doesn't sink when the plane flies over water.
        UpdateDepth(myCharacter.IsInPlane ? 0 : surface.Depth);
        UpdateLift(obj);
        UpdateSkid(surface, smoothedVelocity.Length());
        // A toy that hides under a box makes shuffling sounds, whatever it walks on.
        UpdateSteps(myCharacter.myActionAgent.IsCurrentActionType(MyActionType.Covered) ? Surface.Box : surface);
    }

    void UpdateFall()
    {
        if (!IsFalling) return;
        fallTime += Time.Delta;
        if (IsFalling) return;
        UpdatePosition();
        squashSpeed = 3;
        TriggerManager.Play(myLandingTrigger, myCharacter.Obj);
    }

    void UpdateDepth(float targetDepth)
    {
        if (MathF.Abs(depth - targetDepth) < 0.001f && !IsFalling) return;
        depth = DampedSpring.Step(depth, targetDepth, ref depthSpeed, 0.12f, Time.Delta);
        UpdatePosition();
        myGround?.LocalPosition = new(0, MathF.Max(-depth, MapView.WaterHeight), 0);
    }

    /// <summary>Moves the body according to its fall and its depth in the water.</summary>
    void UpdatePosition() => Obj.LocalPosition = (IsFalling ? ToLocal(FallOffset) : Vector3.Zero) - Vector3.UnitY * depth;

    /// <summary>Converts an offset from world space to the toy's local space.</summary>
    Vector3 ToLocal(Vector3 offset) => Space.Rotate(Quaternion.Inverse(myCharacter.Obj.Rotation), offset) / myCharacter.Obj.WorldScale.X;

    void UpdateLift(SceneObject obj)
    {
        if (liftTime >= LiftSeconds) return;
        liftTime += Time.Delta;
        var offset = ToLocal(liftedFrom - obj.Position);
        Obj.LocalPosition = offset * (1 - MathUtils.SmoothPercent(liftTime / LiftSeconds, 1)) - Vector3.UnitY * depth;
    }

    void UpdateSkid(Surface surface, float speed)
    {
        var isSliding = myCharacter.myMoveAgent.mySliding;
        if (isSliding && !wasSliding && speed > MinSkidSpeed) PlayGroundContact(surface, SkidDust, 0.9f);
        wasSliding = isSliding;
    }

    /// <summary>Plays a footstep twice in each cycle of a run animation.</summary>
    void UpdateSteps(Surface surface)
    {
        var state = myAnimator.IsFading() ? myAnimator.GetNextState() : myAnimator.GetCurrentState();
        var step = state.Name?.StartsWith("run", StringComparison.Ordinal) == true ? (int)(state.NormalizedTime * 2) : -1;
        if (step != lastStep && step > 0) PlayGroundContact(surface, 2, 0.5f);
        lastStep = step;
    }

    void PlayGroundContact(Surface surface, int puffs, float volume)
    {
        if (!myCharacter.Visible) return;
        myAudioSource.PlayOnce(surface.StepSound, volume);
        if (myDust == null) return;
        myDust.Colour = surface.DustColour;
        myDust.Emit(puffs);
    }
}
