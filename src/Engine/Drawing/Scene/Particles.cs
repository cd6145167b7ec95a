using System.Numerics;
using System.Runtime.InteropServices;
using Base;

namespace Engine;

/// <summary>Throws out small things that fly, change and vanish: models, or pictures that face whoever looks.</summary>
public sealed class Particles : Renderer, IWorldPaintable
{
    const int MaxParticles = 2000;

    struct Particle { public Vector3 Position, Velocity; public float Age, Life, Size, Angle, Spin; public Vector3 Axis; }

    // One row of lots for all, so that the same scene always looks the same.
    static readonly Random random = new(1);

    readonly List<Particle> particles = [];

    ModelPart[] parts = [];
    ModelData? partsModel;
    float time, emissionRemainder;
    bool advancesItself = true, hasStarted;

    public ModelData? Model;
    public Sprite? Sprite;

    /// <summary>How many come at once in the beginning, and then each second.</summary>
    public int Burst;
    public float Rate;

    /// <summary>Seconds for which particles come; 0 for ever. With <see cref="Loop"/> they begin again.</summary>
    public float Duration;
    public bool Loop;

    /// <summary>Begins as if it had been running for the life of a particle.</summary>
    public bool Prewarm;

    /// <summary>How long each particle lives, in seconds.</summary>
    public FloatRange Life = 1;

    /// <summary>Units a second, along the object's z axis.</summary>
    public FloatRange Speed = 1;

    /// <summary>Degrees by which directions differ, to the sides and up and down; 360 goes all round.</summary>
    public Vector2 Spread;

    /// <summary>Those that come at once part evenly to the sides, rather than by chance.</summary>
    public bool Evenly;

    /// <summary>How far from the middle particles may begin.</summary>
    public float Radius;

    /// <summary>How much faster they fall each second; below 0 they rise.</summary>
    public float Gravity;

    /// <summary>The share of its speed that a particle loses each second.</summary>
    public float Drag;

    public FloatRange Size = 0.2f;

    /// <summary>What the size is multiplied with, from the beginning of a life to its end.</summary>
    public Curve? SizeOverLife;
    public bool ChangesSize = true;

    public Colour Colour = Colour.White;
    public Colour? EndColour;

    /// <summary>Degrees a second that particles turn.</summary>
    public FloatRange Spin;

    /// <summary>Turns the front of models to whoever looks, as pictures always do; they then spin in his view.</summary>
    public bool FaceCamera;

    /// <summary>Turns the top of models to where they fly: flames, drops.</summary>
    public bool AlongWay;

    /// <summary>Whether particles move along with their object.</summary>
    public bool Attached;

    /// <summary>Whether the scale of the objects above counts too, and not only the object's own.</summary>
    public bool ScaledByParents = true;

    /// <summary>Whether new particles come.</summary>
    public bool Emits = true;

    /// <summary>Factors for life and speed of the particles that come from now on.</summary>
    public float LifeFactor = 1, SpeedFactor = 1;

    public int Count => particles.Count;

    /// <summary>Runs on by its own clock, from where it is.</summary>
    public void Play() => advancesItself = true;

    /// <summary>Removes all particles and begins anew.</summary>
    public void Restart()
    {
        particles.Clear();
        (time, emissionRemainder) = (0, 0);
        hasStarted = false;
        Emits = true;
    }

    /// <summary>Runs on by some seconds. From then on it stands still between such calls, until <see cref="Play"/>.</summary>
    public void Advance(float seconds)
    {
        advancesItself = false;
        // Short steps, so that a long one gives the same as many frames.
        for (var left = MathF.Min(seconds, 20); left > 0; left -= 1 / 30f) Step(MathF.Min(left, 1 / 30f));
    }

    protected internal override void WhenEnabled()
    {
        base.WhenEnabled();
        Restart();
        advancesItself = true;
    }

    protected internal override void EachFrame()
    {
        if (advancesItself) Step(Time.Delta);
    }

    float Scale => MathF.Abs(ScaledByParents ? Obj.WorldScale.Y : Obj.LocalScale.Y);

    void Step(float seconds)
    {
        if (!hasStarted)
        {
            hasStarted = true;
            if (Prewarm)
                for (var warm = Life.High; warm > 0; warm -= 1 / 30f) Step(1 / 30f);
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

    /// <summary>Throws out some at once, beside those that come by themselves.</summary>
    public void Emit(int count)
    {
        var scale = Scale;
        for (var i = 0; i < count && particles.Count < MaxParticles; i++)
        {
            var aside = Evenly && count > 1 ? (i + .5f) / count : random.NextSingle();
            var turn = Space.Rotation((random.NextSingle() - .5f) * Spread.Y, (aside - .5f) * Spread.X, 0);
            var direction = Space.Rotate(turn, Space.Forward);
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
                Axis = Space.Normal(RandomOffset()),
            });
        }

        static Vector3 RandomOffset() => new(random.NextSingle() - .5f, random.NextSingle() - .5f, random.NextSingle() - .5f);
    }

    (Vector3 At, float Size, Colour Colour) GetAppearance(in Particle p)
    {
        var share = p.Age / p.Life;
        var size = p.Size * Scale;
        if (ChangesSize && SizeOverLife != null) size *= SizeOverLife.Evaluate(share);
        return (WorldPositionOf(p), size, EndColour is { } end ? Colour.Lerp(Colour, end, share) : Colour);
    }

    Vector3 WorldPositionOf(in Particle p) => Attached ? Obj.ToWorld(p.Position) : p.Position;

    public override Bounds WorldBounds
    {
        get
        {
            var bounds = new Bounds(Obj.Position, Obj.Position);
            foreach (ref readonly var p in CollectionsMarshal.AsSpan(particles)) bounds = bounds.With(WorldPositionOf(p));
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
                var place = Matrix4x4.CreateScale(size) * RotationOf(p, facing) * Matrix4x4.CreateTranslation(at);
                view.Add(null, mesh, part, SharedMaterial ?? material, place, colour, SortingOrder);
            }
    }

    /// <summary>How the model of a particle is turned.</summary>
    /// <param name="facing">Turns its front to whoever looks.</param>
    Matrix4x4 RotationOf(in Particle p, in Matrix4x4 facing)
    {
        if (AlongWay)
        {
            var way = Attached ? Space.Rotate(Obj.Rotation, p.Velocity) : p.Velocity;
            return Matrix4x4.CreateFromQuaternion(Space.RotationBetween(Space.Up, way));
        }
        var angle = float.DegreesToRadians(p.Angle);
        return FaceCamera ? Matrix4x4.CreateRotationZ(angle) * facing : Matrix4x4.CreateFromAxisAngle(p.Axis, angle);
    }

    void IWorldPaintable.Paint(Painter painter, CameraView view)
    {
        painter.Material = SharedMaterial;
        var picture = Sprite?.Texture ?? SharedMaterial?.MainTexture;
        var facing = Matrix4x4.CreateFromQuaternion(view.Camera.Obj.Rotation);
        foreach (ref readonly var p in CollectionsMarshal.AsSpan(particles))
        {
            var (at, size, colour) = GetAppearance(p);
            var turn = Matrix4x4.CreateRotationZ(float.DegreesToRadians(p.Angle)) * facing;
            painter.Place = Matrix4x4.CreateScale(size) * turn * Matrix4x4.CreateTranslation(at);
            painter.DrawImage(picture, new(-.5f, -.5f, 1, 1), colour, Sprite?.Part);
        }
    }
}
