using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Gives a toy weight: it leans into its turns, leans back and squashes when it stops, sinks into water, and its steps are heard and raise
/// dust. It only moves the body, never the toy itself.
/// </summary>
[LateOrder(-150)]
public sealed class BodyMotion : Component
{
    /// <summary>A farther way in one frame is no movement of its own.</summary>
    const float TeleportDistance = 0.6f;

    /// <summary>Seconds that the mass of the body lags behind its feet.</summary>
    const float Lag = 0.12f;

    /// <summary>Whoever is slower doesn't skid.</summary>
    const float SkidSpeed = 2;

    const int SkidDust = 5;

    /// <summary>Seconds that a fall from the sky takes.</summary>
    const float DropTime = 1.4f;

    /// <summary>How strongly it hops up before. It is in the air until the plane has flown on below it.</summary>
    const float Hop = 22;

    /// <summary>Seconds in which somebody lifts it over his head.</summary>
    const float LiftTime = 0.15f;

    Vector3 lastPosition, smoothedVelocity, liftedFrom, droppedFrom;
    float pitch, roll, squash, depth, pitchSpeed, rollSpeed, squashSpeed, depthSpeed;
    float fallTime = DropTime, liftTime = LiftTime;
    int lastStep = -1;
    bool wasSliding;

    public MyCharacter myCharacter;
    public Animator myAnimator;
    public AudioSource myAudioSource;
    public Particles? myDust;

    /// <summary>What lies on the ground, or floats on the water, round the toy.</summary>
    public SceneObject? myGround;

    /// <summary>Shows that it comes down from the sky.</summary>
    public SceneObject? myLandingTrigger;

    /// <summary>Degrees by which it leans for each unit a second that its body lags behind.</summary>
    public float myLean = 3.5f;
    public float myMaxLean = 12;

    /// <summary>How much flatter it gets when it stops from full speed.</summary>
    public float mySquash = 0.14f;

    /// <summary>How far above the toy's place the body is, as long as it falls from the sky.</summary>
    public float FallHeight => IsFalling ? FallOffset.Y : 0;

    bool IsFalling => fallTime < DropTime;

    /// <summary>From the toy's place to where the body is in its fall.</summary>
    Vector3 FallOffset
    {
        get
        {
            var share = fallTime / DropTime;
            return (droppedFrom - myCharacter.Obj.Position) * (1 - share) + Vector3.UnitY * (Hop * share * (1 - share));
        }
    }

    /// <summary>Lets the body fall from a place high above to where the toy already stands.</summary>
    public void Drop(Vector3 from)
    {
        (droppedFrom, fallTime) = (from, 0);
        // It may be the last to move in this frame.
        Place();
    }

    /// <summary>Lets the body rise from a place to where the toy is held already.</summary>
    public void Lift(Vector3 from) => (liftedFrom, liftTime) = (from, 0);

    protected override void WhenEnabled() => (lastPosition, smoothedVelocity) = (myCharacter.Obj.Position, Vector3.Zero);

    protected override void LateFrame()
    {
        if (Time.Delta <= 0) return;
        var obj = myCharacter.Obj;
        var way = obj.Position - lastPosition;
        lastPosition = obj.Position;
        var velocity = way.LengthSquared() > TeleportDistance * TeleportDistance ? Vector3.Zero : way / Time.Delta;
        smoothedVelocity = Vector3.Lerp(smoothedVelocity, velocity, 1 - MathF.Exp(-Time.Delta / Lag));
        var pull = Space.Rotate(Quaternion.Inverse(obj.Rotation), velocity - smoothedVelocity);

        pitch = DampedSpring.Step(pitch, Math.Clamp(pull.Z * myLean, -myMaxLean, myMaxLean), ref pitchSpeed, 0.08f, Time.Delta);
        roll = DampedSpring.Step(roll, Math.Clamp(-pull.X * myLean, -myMaxLean, myMaxLean), ref rollSpeed, 0.08f, Time.Delta);
        squash = DampedSpring.Step(squash, Math.Clamp(-pull.Z * mySquash / 4, -mySquash / 2, mySquash), ref squashSpeed, 0.07f, Time.Delta);
        var leans = MathF.Abs(pitch) + MathF.Abs(roll) > 0.01f;
        if (leans || Obj.LocalRotation != Quaternion.Identity) Obj.LocalRotation = Space.Rotation(pitch, 0, roll);
        // What it loses in height it gains in width.
        var height = 1 - squash;
        Obj.LocalScale = new(1 / MathF.Sqrt(height), height, 1 / MathF.Sqrt(height));

        var surface = MapView.SurfaceAt(obj.Position);
        Fall();
        // The plane flies over water, too.
        Sink(myCharacter.IsRiding ? 0 : surface.Depth);
        UpdateLift(obj);
        Skid(surface, smoothedVelocity.Length());
        // Whoever hides under a box shuffles.
        Step(myCharacter.myActionAgent.IsCurrentActionType(MyActionType.Covered) ? Surface.Box : surface);
    }

    void Fall()
    {
        if (!IsFalling) return;
        fallTime += Time.Delta;
        if (IsFalling) return;
        Place();
        squashSpeed = 3;
        TriggerManager.Play(myLandingTrigger, myCharacter.Obj);
    }

    void Sink(float wanted)
    {
        if (MathF.Abs(depth - wanted) < 0.001f && !IsFalling) return;
        depth = DampedSpring.Step(depth, wanted, ref depthSpeed, 0.12f, Time.Delta);
        Place();
        myGround?.LocalPosition = new(0, MathF.Max(-depth, MapView.WaterHeight), 0);
    }

    /// <summary>Where it falls and how deep it has sunk.</summary>
    void Place() => Obj.LocalPosition = (IsFalling ? ToLocal(FallOffset) : Vector3.Zero) - Vector3.UnitY * depth;

    /// <summary>A way in the world as the toy has it.</summary>
    Vector3 ToLocal(Vector3 way) => Space.Rotate(Quaternion.Inverse(myCharacter.Obj.Rotation), way) / myCharacter.Obj.WorldScale.X;

    void UpdateLift(SceneObject obj)
    {
        if (liftTime >= LiftTime) return;
        liftTime += Time.Delta;
        var way = ToLocal(liftedFrom - obj.Position);
        Obj.LocalPosition = way * (1 - MathUtils.SmoothPercent(liftTime / LiftTime, 1)) - Vector3.UnitY * depth;
    }

    void Skid(Surface surface, float speed)
    {
        var slides = myCharacter.myMoveAgent.mySliding;
        if (slides && !wasSliding && speed > SkidSpeed) Touch(surface, SkidDust, 0.9f);
        wasSliding = slides;
    }

    /// <summary>Each round of a run has two steps.</summary>
    void Step(Surface surface)
    {
        var state = myAnimator.IsFading() ? myAnimator.Next() : myAnimator.Current();
        var step = state.Name?.StartsWith("run", StringComparison.Ordinal) == true ? (int)(state.NormalizedTime * 2) : -1;
        if (step != lastStep && step > 0) Touch(surface, 2, 0.5f);
        lastStep = step;
    }

    void Touch(Surface surface, int puffs, float volume)
    {
        if (!myCharacter.Visible) return;
        myAudioSource.PlayOnce(surface.Step, volume);
        if (myDust == null) return;
        myDust.Colour = surface.Dust;
        myDust.Emit(puffs);
    }
}
