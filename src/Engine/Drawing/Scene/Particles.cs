using System.Numerics;
using System.Runtime.InteropServices;
using Base;

namespace Engine;

/// <summary>A renderer that emits small particles, which fly, change and vanish: models, or images that face the camera.</summary>
public sealed class Particles : Renderer, IWorldPaintable
{
    const int MaxParticles = 2000;

    struct Particle { public Vector3 Position, Velocity; public float Age, Life, Size, Angle, Spin; public Vector3 Axis; }

    // Shared by all, with a fixed seed, so that the same scene always looks the same.
    static readonly Random random = new(1);

    readonly List<Particle> particles = [];

    ModelPart[] parts = [];
    ModelData? partsModel;
    float time, emissionRemainder;
    bool isPlaying = true, hasStarted;

    public ModelData? Model;
    public Sprite? Sprite;

    /// <summary>Number of particles that are emitted together at the start.</summary>
    public int Burst;

    /// <summary>Number of particles that are emitted per second.</summary>
    public float Rate;

    /// <summary>How long particles are emitted, in seconds; 0 for no limit. With <see cref="Loop"/>, emission then starts again.</summary>
    public float Duration;
    public bool Loop;

    /// <summary>Whether to start as if it had already been running for the lifetime of a particle.</summary>
    public bool Prewarm;

    /// <summary>The lifetime of a particle, in seconds.</summary>
    public FloatRange Life = 1;

    /// <summary>In units per second, along the object's z axis.</summary>
    public FloatRange Speed = 1;

    /// <summary>The range of random directions in degrees: to the sides, and up and down. 360 covers all directions.</summary>
    public Vector2 Spread;

    /// <summary>Whether particles that are emitted together are spread evenly to the sides instead of randomly.</summary>
    public bool Evenly;

    /// <summary>How far from the object particles can start, along each axis.</summary>
    public float Radius;

    /// <summary>Downward acceleration of the particles. If it is negative, they rise.</summary>
    public float Gravity;

    /// <summary>The fraction of its speed that a particle loses per second.</summary>
    public float Drag;

    public FloatRange Size = 0.2f;

    /// <summary>A factor for the size, from the start of a particle's life to its end.</summary>
    public Curve? SizeOverLife;
    public bool ChangesSize = true;

    public Colour Colour = Colour.White;
    public Colour? EndColour;

    /// <summary>How fast particles rotate, in degrees per second.</summary>
    public FloatRange Spin;

    /// <summary>Whether the front of models faces the camera, as images always do. They then rotate in the plane of the screen.</summary>
    public bool FaceCamera;

    /// <summary>Whether the top of models points in the direction of flight, as with flames or drops.</summary>
    public bool AlongWay;

    /// <summary>Whether particles move with their object.</summary>
    public bool Attached;

    /// <summary>Whether the scale of all ancestors applies, too, not only the object's own.</summary>
    public bool ScaledByParents = true;

    public bool Emits = true;

    /// <summary>Factors for the lifetime and speed of particles that are emitted from now on.</summary>
    public float LifeFactor = 1, SpeedFactor = 1;

    public int Count => particles.Count;

    /// <summary>Continues automatically in each frame, from its current state.</summary>
    public void Play() => isPlaying = true;

    /// <summary>Removes all particles and starts again.</summary>
    public void Restart()
    {
        particles.Clear();
        (time, emissionRemainder) = (0, 0);
        hasStarted = false;
        Emits = true;
    }

    /// <summary>
    /// Advances the particles by a number of seconds. From then on, they only move when this method is called, until <see cref="Play"/>.
    /// </summary>
    public void Advance(float seconds)
    {
        isPlaying = false;
        // Use short steps, so that one long call has the same result as many frames.
        for (var remaining = MathF.Min(seconds, 20); remaining > 0; remaining -= 1 / 30f) Step(MathF.Min(remaining, 1 / 30f));
    }

    protected internal override void WhenEnabled()
    {
        base.WhenEnabled();
        Restart();
        isPlaying = true;
    }

    protected internal override void EachFrame()
    {
        if (isPlaying) Step(Time.Delta);
    }

    float Scale => MathF.Abs(ScaledByParents ? Obj.WorldScale.Y : Obj.LocalScale.Y);

    void Step(float seconds)
    {
        if (!hasStarted)
        {
            hasStarted = true;
            if (Prewarm)
                for (var remaining = Life.High; remaining > 0; remaining -= 1 / 30f) Step(1 / 30f);
            if (Emits) Emit(Burst);
        }
        Move(seconds);
        time += seconds;
        if (Duration > 0 && time >= Duration)
        {
            if (!Loop) return;
            time = 0;
            if (Emits) Emit(Burst);
        }
        if (!Emits) return;
        emissionRemainder += Rate * seconds;
        Emit((int)emissionRemainder);
        emissionRemainder -= (int)emissionRemainder;
    }

    void Move(float seconds)
    {
        var scale = Scale;
        for (var i = particles.Count - 1; i >= 0; i--)
        {
            ref var p = ref CollectionsMarshal.AsSpan(particles)[i];
            p.Age += seconds;
            if (p.Age >= p.Life)
            {
                p = particles[^1];
                particles.RemoveAt(particles.Count - 1);
                continue;
            }
            p.Velocity.Y -= Gravity * scale * seconds;
            p.Velocity *= MathF.Max(0, 1 - Drag * seconds);
            p.Position += p.Velocity * seconds;
            p.Angle += p.Spin * seconds;
        }
    }

    /// <summary>Emits particles immediately, in addition to the automatic emission.</summary>
    public void Emit(int count)
    {
        var scale = Scale;
        for (var i = 0; i < count && particles.Count < MaxParticles; i++)
        {
            var sideways = Evenly && count > 1 ? (i + .5f) / count : random.NextSingle();
            var rotation = Space.Rotation((random.NextSingle() - .5f) * Spread.Y, (sideways - .5f) * Spread.X, 0);
            var direction = Space.Rotate(rotation, Space.Forward);
            var start = RandomOffset() * (2 * Radius);
            var velocity = direction * Speed.Sample(random) * SpeedFactor;
            particles.Add(new()
            {
                Position = Attached ? start : Obj.Position + Space.Rotate(Obj.Rotation, start) * scale,
                Velocity = Attached ? velocity : Space.Rotate(Obj.Rotation, velocity) * scale,
                Life = Life.Sample(random) * LifeFactor,
                Size = Size.Sample(random),
                Spin = Spin.Sample(random),
                Angle = Spin == default ? 0 : random.NextSingle() * 360,
                Axis = Space.NormalizeOrZero(RandomOffset()),
            });
        }

        static Vector3 RandomOffset() => new(random.NextSingle() - .5f, random.NextSingle() - .5f, random.NextSingle() - .5f);
    }

    (Vector3 At, float Size, Colour Colour) GetAppearance(in Particle p)
    {
        var progress = p.Age / p.Life;
        var size = p.Size * Scale;
        if (ChangesSize && SizeOverLife != null) size *= SizeOverLife.Evaluate(progress);
        return (GetWorldPosition(p), size, EndColour is { } end ? Colour.Lerp(Colour, end, progress) : Colour);
    }

    Vector3 GetWorldPosition(in Particle p) => Attached ? Obj.ToWorld(p.Position) : p.Position;

    public override Bounds WorldBounds
    {
        get
        {
            var bounds = new Bounds(Obj.Position, Obj.Position);
            foreach (ref readonly var p in CollectionsMarshal.AsSpan(particles)) bounds = bounds.With(GetWorldPosition(p));
            return bounds.Grow(Size.High * Scale);
        }
    }

    internal override void Collect(CameraView view)
    {
        if (particles.Count == 0) return;
        if (Model == null)
        {
            view.Add(this, WorldBounds.Centre, SortingOrder);
            return;
        }
        if (partsModel != Model) (partsModel, parts) = (Model, Model.GetParts());
        var facing = Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateFromQuaternion(view.Camera.Obj.Rotation);
        foreach (var (mesh, part, material) in parts)
            foreach (ref readonly var p in CollectionsMarshal.AsSpan(particles))
            {
                var (at, size, colour) = GetAppearance(p);
                if (size <= 0) continue;
                var place = Matrix4x4.CreateScale(size) * GetRotation(p, facing) * Matrix4x4.CreateTranslation(at);
                view.Add(null, mesh, part, SharedMaterial ?? material, place, colour, SortingOrder);
            }
    }

    /// <summary>Returns the rotation of a particle's model.</summary>
    /// <param name="facing">The rotation that turns its front to the camera.</param>
    Matrix4x4 GetRotation(in Particle p, in Matrix4x4 facing)
    {
        if (AlongWay)
        {
            var velocity = Attached ? Space.Rotate(Obj.Rotation, p.Velocity) : p.Velocity;
            return Matrix4x4.CreateFromQuaternion(Space.RotationBetween(Space.Up, velocity));
        }
        var angle = float.DegreesToRadians(p.Angle);
        return FaceCamera ? Matrix4x4.CreateRotationZ(angle) * facing : Matrix4x4.CreateFromAxisAngle(p.Axis, angle);
    }

    void IWorldPaintable.Paint(Painter painter, CameraView view)
    {
        painter.Material = SharedMaterial;
        var texture = Sprite?.Texture ?? SharedMaterial?.MainTexture;
        var facing = Matrix4x4.CreateFromQuaternion(view.Camera.Obj.Rotation);
        foreach (ref readonly var p in CollectionsMarshal.AsSpan(particles))
        {
            var (at, size, colour) = GetAppearance(p);
            var rotation = Matrix4x4.CreateRotationZ(float.DegreesToRadians(p.Angle)) * facing;
            painter.Transform = Matrix4x4.CreateScale(size) * rotation * Matrix4x4.CreateTranslation(at);
            painter.DrawImage(texture, new(-.5f, -.5f, 1, 1), colour, Sprite?.Part);
        }
    }
}
