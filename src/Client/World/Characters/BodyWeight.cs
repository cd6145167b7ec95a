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
public sealed class BodyWeight : Component
{
    /// <summary>A farther way in one frame is no movement of its own.</summary>
    const float Jump = 0.6f;

    /// <summary>Seconds that the mass of the body lags behind its feet.</summary>
    const float Lag = 0.12f;

    /// <summary>Whoever is slower doesn't skid.</summary>
    const float SkidSpeed = 2;

    const int SkidDust = 5;

    /// <summary>Seconds that a fall from the sky takes.</summary>
    const float DropTime = 1.4f;

    /// <summary>Seconds in which somebody lifts it over his head.</summary>
    const float LiftTime = 0.15f;

    Vector3 lastPlace, carried, liftedFrom;
    float pitch, roll, squash, depth, pitchSpeed, rollSpeed, squashSpeed, depthSpeed;
    float above, fallTime, liftTime = LiftTime;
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
    public float myMostLean = 12;

    /// <summary>How much flatter it gets when it stops from full speed.</summary>
    public float mySquash = 0.14f;

    /// <summary>How far above the toy's place the body is, as long as it falls from the sky.</summary>
    public float FallHeight => above * (1 - fallTime / DropTime);

    /// <summary>Lets the body fall from a height, below which the toy already stands.</summary>
    public void Drop(float height) => (above, fallTime) = (height, 0);

    /// <summary>Lets the body rise from a place to where the toy is held already.</summary>
    public void Lift(Vector3 from) => (liftedFrom, liftTime) = (from, 0);

    protected override void WhenEnabled() => (lastPlace, carried) = (myCharacter.Obj.Position, Vector3.Zero);

    protected override void LateFrame()
    {
        if (Time.Delta <= 0) return;
        var obj = myCharacter.Obj;
        var way = obj.Position - lastPlace;
        lastPlace = obj.Position;
        var velocity = way.LengthSquared() > Jump * Jump ? Vector3.Zero : way / Time.Delta;
        carried = Vector3.Lerp(carried, velocity, 1 - MathF.Exp(-Time.Delta / Lag));
        var pull = Space.Rotate(Quaternion.Inverse(obj.Rotation), velocity - carried);

        pitch = Smooth.Damp(pitch, Math.Clamp(pull.Z * myLean, -myMostLean, myMostLean), ref pitchSpeed, 0.08f, Time.Delta);
        roll = Smooth.Damp(roll, Math.Clamp(-pull.X * myLean, -myMostLean, myMostLean), ref rollSpeed, 0.08f, Time.Delta);
        squash = Smooth.Damp(squash, Math.Clamp(-pull.Z * mySquash / 4, -mySquash / 2, mySquash), ref squashSpeed, 0.07f, Time.Delta);
        var leans = MathF.Abs(pitch) + MathF.Abs(roll) > 0.01f;
        if (leans || Obj.LocalRotation != Quaternion.Identity) Obj.LocalRotation = Space.Rotation(pitch, 0, roll);
        // What it loses in height it gains in width.
        var height = 1 - squash;
        Obj.LocalScale = new(1 / MathF.Sqrt(height), height, 1 / MathF.Sqrt(height));

        var surface = MapView.SurfaceAt(obj.Position);
        Fall();
        // The plane flies over water, too.
        Sink(myCharacter.IsRiding ? 0 : surface.Depth);
        Rise(obj);
        Skid(surface, carried.Length());
        // Whoever hides under a box shuffles.
        Step(myCharacter.myActionAgent.IsCurrentActionType(MyActionType.Covered) ? Surface.Box : surface);
    }

    void Fall()
    {
        if (above <= 0) return;
        fallTime += Time.Delta;
        if (fallTime < DropTime) return;
        above = 0;
        Obj.LocalPosition = Obj.LocalPosition with { Y = -depth };
        squashSpeed = 3;
        TriggerManager.Play(myLandingTrigger, myCharacter.Obj);
    }

    void Sink(float wanted)
    {
        if (MathF.Abs(depth - wanted) < 0.001f && above <= 0) return;
        depth = Smooth.Damp(depth, wanted, ref depthSpeed, 0.12f, Time.Delta);
        Obj.LocalPosition = Obj.LocalPosition with { Y = FallHeight - depth };
        myGround?.LocalPosition = new(0, MathF.Max(-depth, MapView.WaterHeight), 0);
    }

    void Rise(SceneObject obj)
    {
        if (liftTime >= LiftTime) return;
        liftTime += Time.Delta;
        var way = Space.Rotate(Quaternion.Inverse(obj.Rotation), liftedFrom - obj.Position) / obj.WorldScale.X;
        Obj.LocalPosition = way * (1 - MathUtils.SmoothPercent(liftTime / LiftTime, 1)) + Vector3.UnitY * (FallHeight - depth);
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
