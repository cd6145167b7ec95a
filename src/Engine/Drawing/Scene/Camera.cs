using System.Numerics;
using Base;

namespace Engine;

/// <summary>What a camera wipes away before it draws.</summary>
public enum CameraClear { Everything, Depth, Nothing }

/// <summary>Draws what it sees onto the screen or into a picture. Cameras draw one after the other, lower depths first.</summary>
/// <remarks>
/// Points on the screen are in interface units from its lower left corner; their z is the distance along the line of sight.
/// </remarks>
public sealed class Camera : Component
{
    static readonly List<Camera> live = [];

    /// <summary>Degrees from the lower to the upper edge of a screen of the least height; a higher one shows more.</summary>
    public float FieldOfView = 60;
    public float Near = 0.3f, Far = 200;

    /// <summary>Shows things equally large at every distance.</summary>
    public bool Orthographic;

    /// <summary>Half of the height that an orthographic camera sees.</summary>
    public float OrthographicSize = 5;

    /// <summary>How far away is what the camera follows. The haze keeps its place behind it, however far that is.</summary>
    public float FocusDistance = DefaultFocusDistance;
    internal const float DefaultFocusDistance = 16.7f;

    /// <summary>
    /// How closely one looks at what it shows: above 1 where toys pose rather than run about. They are as round then as if they were shown
    /// so many times as large.
    /// </summary>
    public float Attention = 1;

    public float Depth;

    /// <summary>The part of the screen that the camera draws to, from 0 to 1.</summary>
    public Rect Viewport = Rect.Unit;

    /// <summary>The layers that it sees.</summary>
    public LayerMask Layers = LayerMask.All;

    public CameraClear Clear;

    /// <summary>The colour behind everything; none for the haze of the present light.</summary>
    public Colour? Background;

    /// <summary>The picture that it draws into; none for the screen.</summary>
    public RenderTexture? Target;

    /// <summary>Whether colours come out a little richer.</summary>
    public bool ColourCorrection;

    /// <summary>The camera through which the player sees the world: the first one tagged "MainCamera".</summary>
    public static Camera? Main => live.Find(static camera => camera.Obj.Tag == "MainCamera");

    /// <summary>All cameras at work, in the order in which they draw.</summary>
    public static IReadOnlyList<Camera> All => live.StableSortBy(static camera => camera.Depth);

    protected internal override void WhenEnabled()
    {
        RenderLoop.Attach();
        live.Add(this);
    }

    protected internal override void WhenDisabled() => live.Remove(this);

    /// <summary>Takes over how another camera sees; place and target stay.</summary>
    public void CopyFrom(Camera other)
    {
        FieldOfView = other.FieldOfView;
        (Near, Far) = (other.Near, other.Far);
        Orthographic = other.Orthographic;
        OrthographicSize = other.OrthographicSize;
        FocusDistance = other.FocusDistance;
        Attention = other.Attention;
        Depth = other.Depth;
        Viewport = other.Viewport;
        Layers = other.Layers;
        Clear = other.Clear;
        Background = other.Background;
    }

    /// <summary>Where the camera's picture lies on the screen, in interface units.</summary>
    public Rect ScreenRect
    {
        get
        {
            var whole = Target == null ? Screen.Size : new(Target.Width, Target.Height);
            return new(Viewport.X * whole.X, Viewport.Y * whole.Y, Viewport.Width * whole.X, Viewport.Height * whole.Y);
        }
    }

    public Matrix4x4 ViewMatrix
    {
        get
        {
            var rotation = Obj.Rotation;
            return Matrix4x4.CreateLookToLeftHanded(Obj.Position, Space.Rotate(rotation, Space.Forward), Space.Rotate(rotation, Space.Up));
        }
    }

    public Matrix4x4 ProjectionMatrix
    {
        get
        {
            var rect = ScreenRect;
            var aspect = rect.Width / MathF.Max(rect.Height, 1);
            // The picture keeps its scale: a screen higher than usual shows more above and below.
            var more = Target == null ? Screen.Height / Screen.MinHeight : 1;
            if (Orthographic)
            {
                var seen = OrthographicSize * 2 * more;
                return Matrix4x4.CreateOrthographicLeftHanded(seen * aspect, seen, Near, Far);
            }
            var height = 2 * Near * MathF.Tan(Math.Clamp(FieldOfView, 1, 170) * MathF.PI / 360) * more;
            return Matrix4x4.CreatePerspectiveLeftHanded(height * aspect, height, Near, Far);
        }
    }

    public Matrix4x4 ViewProjection => ViewMatrix * ProjectionMatrix;

    /// <summary>From 0 to 1 over the camera's picture.</summary>
    public Vector3 ToViewport(Vector3 world)
    {
        var clip = Vector4.Transform(new Vector4(world, 1), ViewProjection);
        var distance = Vector3.Dot(world - Obj.Position, Obj.Forward);
        var w = clip.W == 0 ? 1e-6f : clip.W;
        return new(clip.X / w / 2 + 0.5f, clip.Y / w / 2 + 0.5f, distance);
    }

    public Vector3 ToScreen(Vector3 world)
    {
        var (at, rect) = (ToViewport(world), ScreenRect);
        return new(rect.X + at.X * rect.Width, rect.Y + at.Y * rect.Height, at.Z);
    }

    /// <summary>The point of the world that lies behind a point of the screen, as far away as its z tells.</summary>
    public Vector3 FromScreen(Vector3 screen)
    {
        var rect = ScreenRect;
        return FromViewport(new((screen.X - rect.X) / rect.Width, (screen.Y - rect.Y) / rect.Height, screen.Z));
    }

    public Vector3 FromViewport(Vector3 at)
    {
        var projection = ProjectionMatrix;
        var spread = Orthographic ? 1 : at.Z;
        var local = new Vector3((at.X * 2 - 1) / projection.M11 * spread, (at.Y * 2 - 1) / projection.M22 * spread, at.Z);
        return Obj.Position + Space.Rotate(Obj.Rotation, local);
    }

    /// <summary>The line of sight through a point of the screen, from the near plane on.</summary>
    public Ray RayThrough(Vector2 screen)
    {
        var start = FromScreen(new(screen, Near));
        return new(start, Space.Normal(FromScreen(new(screen, Far)) - start));
    }
}
