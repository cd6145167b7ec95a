using System.Numerics;
using Base;
using Engine;

namespace EngineTests.Drawing;

public class CameraTests : EngineTest
{
    static Camera MakeCamera(Vector3 at, Vector3 target, float fieldOfView = 26)
    {
        var obj = new SceneObject("Camera") { LocalPosition = at, LocalRotation = Space.LookAlong(target - at), Tag = "MainCamera" };
        var camera = obj.Add<Camera>();
        camera.FieldOfView = fieldOfView;
        return camera;
    }

    [Fact]
    public void A_point_to_the_upper_right_is_drawn_at_the_upper_right()
    {
        var camera = MakeCamera(new(0, 0, -10), Vector3.Zero);
        var middle = camera.ToScreen(Vector3.Zero);
        Assert.Equal((640, 360), (MathF.Round(middle.X), MathF.Round(middle.Y)));
        var point = camera.ToScreen(new(1, 0.5f, 0));
        Assert.True(point is { X: > 700, Y: > 380 }, point.ToString());
        Assert.Equal(10, point.Z, 0.001f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void World_points_convert_to_screen_points_and_back(bool orthographic)
    {
        var camera = MakeCamera(new(3, 12, -11), new(0, 0, 1));
        camera.Orthographic = orthographic;
        var point = new Vector3(1.5f, 0, 2);
        var screen = camera.ToScreen(point);
        Assert.True(Vector3.Distance(point, camera.FromScreen(screen)) < 0.01f);
        var ray = camera.RayThrough(new(screen.X, screen.Y));
        Assert.True(Vector3.Distance(point, ray.At(-ray.Origin.Y / ray.Direction.Y)) < 0.01f);
    }

    [Fact]
    public void A_camera_that_renders_for_a_camera_image_never_renders_to_the_screen()
    {
        Write("Speaker", """
            <Object width="90" height="60">
              <Object name="Look"> <Camera/> </Object>
              <Object name="View"> <CameraImage camera="Look"/> </Object>
            </Object>
            """);
        // An object that is created in the middle of a frame is drawn in that frame, but starts only in the next one.
        Camera? camera = null;
        MakeCamera(new(0, 0, -10), Vector3.Zero).After(0.05f, () => camera = Templates.Copy("Speaker")!.FindInChildren<Camera>());
        for (var i = 0; i < 9 && camera == null; i++) Loop.Step(0.02);
        Assert.NotNull(camera?.Target);
        Loop.Step(0.02);
        Assert.Equal((90, 60), (camera.Target.Width, camera.Target.Height));
    }

    [Fact]
    public void A_taller_screen_shows_more_at_the_same_scale()
    {
        var camera = MakeCamera(new(0, 0, -10), Vector3.Zero);
        var before = camera.ToScreen(new(1, 0, 0)).X - camera.ToScreen(Vector3.Zero).X;
        try
        {
            Screen.Resize(1024, 768);
            Assert.Equal(new Vector2(1280, 960), Screen.Size);
            Assert.Equal(before, camera.ToScreen(new(1, 0, 0)).X - camera.ToScreen(Vector3.Zero).X, 0.01f);
        }
        finally { Screen.Resize(1280, 720); }
    }

    [Fact]
    public void A_renderer_knows_whether_a_camera_sees_it_even_without_a_window()
    {
        var camera = MakeCamera(new(0, 5, -10), Vector3.Zero);
        var near = MakeBox(0);
        var away = MakeBox(50);
        var hidden = MakeBox(1);
        hidden.Obj.Layer = "Hidden";
        camera.Layers = camera.Layers.Without(hidden.Obj.LayerNumber);
        var changes = new List<bool>();
        near.VisibleChanged += changes.Add;
        Loop.Step(0.02);
        Assert.Equal((true, false, false), (near.IsVisible, away.IsVisible, hidden.IsVisible));
        near.Obj.LocalPosition = new(-50, 0, 0);
        away.Obj.LocalPosition = default;
        Loop.Step(0.02);
        Loop.Step(0.02);
        Assert.Equal((false, true), (near.IsVisible, away.IsVisible));
        Assert.Equal([true, false], changes);

        static MeshRenderer MakeBox(float x)
        {
            var renderer = new SceneObject("Box") { LocalPosition = new(x, 0, 0) }.Add<MeshRenderer>();
            renderer.Mesh = Mesh.CreateFloor();
            return renderer;
        }
    }

    [Fact]
    public void Own_materials_are_copies_and_shared_ones_are_not()
    {
        var shared = new Material("Game/PbrAlbedo");
        var renderer = new SceneObject("Box").Add<MeshRenderer>();
        renderer.SharedMaterials = [shared];
        renderer.Material!.SetColour("_Color", new(1, 0, 0));
        Assert.Equal(default, shared.GetColour("_Color"));
        Assert.Same(renderer.Materials[0], renderer.Material);

        var replaced = new Material("Effect/Grey");
        renderer.Materials = [replaced];
        Assert.Same(replaced, renderer.Material);
        renderer.SharedMaterials = [shared];
        Assert.NotSame(shared, renderer.Material);
        Assert.True(replaced.Has("_MainTex"));
        Assert.False(replaced.Has("_RimColor"));
    }
}
