using System.Numerics;
using Base;

namespace Engine;

/// <summary>What a camera clears before it draws.</summary>
public enum CameraClear { Everything, Depth, Nothing }

/// <summary>
/// A camera that draws its view onto the screen or into a texture. Cameras draw one after the other, in ascending order of depth.
/// </summary>
/// <remarks>
/// Screen points are in interface units from the lower left corner. Their z is the distance from the camera along its viewing direction.
/// </remarks>
public sealed class Camera : Component
{
    static readonly List<Camera> enabledCameras = [];

    /// <summary>The vertical field of view in degrees, for a screen of the minimum height. A higher screen shows more.</summary>
    public float FieldOfView = 60;
    public float Near = 0.3f, Far = 200;

    /// <summary>Whether objects have the same size at every distance.</summary>
    public bool Orthographic;

    /// <summary>Half of the height that an orthographic camera sees.</summary>
    public float OrthographicSize = 5;

    /// <summary>
    /// The distance to the object that the camera follows. The haze scales with it, so that it always begins behind that object.
    /// </summary>
    public float FocusDistance = DefaultFocusDistance;
    internal const float DefaultFocusDistance = 16.7f;

    /// <summary>
    /// A factor for the level of detail, for views in which figures pose instead of running around.
    /// At 2, meshes are as detailed as if they were twice as large on screen.
    /// </summary>
    public float Attention = 1;

    public float Depth;

    /// <summary>The part of the screen or texture that the camera draws to, from 0 to 1.</summary>
    public Rect Viewport = Rect.Unit;

    /// <summary>The layers that the camera sees.</summary>
    public LayerMask Layers = LayerMask.All;

    public CameraClear Clear;

    /// <summary>The background colour; null for the colour of the current haze.</summary>
    public Colour? Background;

    /// <summary>The texture that the camera draws into; null for the screen.</summary>
    public RenderTexture? Target;

    /// <summary>Whether colours are made slightly richer.</summary>
    public bool ColourCorrection;

    /// <summary>The camera through which the player sees the world: the first one tagged "MainCamera".</summary>
    public static Camera? Main => enabledCameras.Find(static camera => camera.Obj.Tag == "MainCamera");

    /// <summary>All enabled cameras, in the order in which they draw.</summary>
    public static IReadOnlyList<Camera> All => enabledCameras.StableSortBy(static camera => camera.Depth);

    protected internal override void WhenEnabled()
    {
        RenderLoop.Attach();
        enabledCameras.Add(this);
    }

    protected internal override void WhenDisabled() => enabledCameras.Remove(this);

    /// <summary>Copies the settings of another camera, except for position and target.</summary>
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
        ColourCorrection = other.ColourCorrection;
    }

    /// <summary>
    /// The area of the screen that the camera draws to, in interface units. With a target, the area of the texture, in pixels.
    /// </summary>
    public Rect ScreenRect
    {
        get
        {
            var size = Target == null ? Screen.Size : new(Target.Width, Target.Height);
            return new(Viewport.X * size.X, Viewport.Y * size.Y, Viewport.Width * size.X, Viewport.Height * size.Y);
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
            // On a screen above the minimum height, keep the scale and show more at the top and bottom.
            var heightFactor = Target == null ? Screen.Height / Screen.MinHeight : 1;
            if (Orthographic)
            {
                var viewHeight = OrthographicSize * 2 * heightFactor;
                return Matrix4x4.CreateOrthographicLeftHanded(viewHeight * aspect, viewHeight, Near, Far);
            }
            var height = 2 * Near * MathF.Tan(Math.Clamp(FieldOfView, 1, 170) * MathF.PI / 360) * heightFactor;
            return Matrix4x4.CreatePerspectiveLeftHanded(height * aspect, height, Near, Far);
        }
    }

    public Matrix4x4 ViewProjection => ViewMatrix * ProjectionMatrix;

    /// <summary>Converts a position in the world to a position in the camera's image, from 0 to 1. z is the distance.</summary>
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

    /// <summary>Converts a screen point to a position in the world, at the distance given by its z.</summary>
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

    /// <summary>Returns the ray through a point of the screen, starting at the near plane.</summary>
    public Ray RayThrough(Vector2 screen)
    {
        var start = FromScreen(new(screen, Near));
        return new(start, Space.NormalizeOrZero(FromScreen(new(screen, Far)) - start));
    }
}
