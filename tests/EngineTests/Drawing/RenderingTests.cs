/*
 * Builds small scenes or paints directly, lets the loop draw one frame into a hidden window, and
 * compares single pixels of the screenshot. Draw is the common path: it registers an optional
 * paint callback as a canvas, steps the loop, and fails on logged errors or OpenGL errors before
 * it returns the image. Positions are given in interface units of 1280 * 720 with y pointing up,
 * and ColourAt converts them to pixels. The render loop and the screen size are shared with other
 * tests, so Dispose has to restore them.
 */
using System.Numerics;
using Base;
using Engine;

namespace EngineTests.Drawing;

/// <summary>Renders into memory with whatever graphics driver there is, and checks the resulting images.</summary>
public class RenderingTests : EngineTest
{
    /// <summary>
    /// Lets a test paint with a plain callback. It has no camera, so it paints onto the screen
    /// itself.
    /// </summary>
    sealed class PaintedCanvas(Action<Painter> paint) : ICanvas
    {
        public Camera? Camera => null;
        public int Order => 0;
        public void Paint(Painter painter) => paint(painter);
    }

    /// <summary>Without antialiasing, which only graphics cards use by default, the images are the same on every machine.</summary>
    readonly GameWindow window = new("test", 320, 180, hidden: true) { Samples = 0 };
    readonly List<ICanvas> canvases = [];

    public override void Dispose()
    {
        // The render loop outlives the test and would go on calling these callbacks in later ones.
        foreach (var canvas in canvases) RenderLoop.Remove(canvas);
        window.Dispose();
        Screen.Resize(1280, 720);
        base.Dispose();
    }

    /// <summary>
    /// Canvases stay registered until Dispose, so a second call in the same test paints the earlier
    /// callbacks again. Without a callback, only the scene is drawn.
    /// </summary>
    Texture Draw(Action<Painter>? paint = null)
    {
        if (paint != null)
        {
            canvases.Add(new PaintedCanvas(paint));
            RenderLoop.Add(canvases[^1]);
        }
        Loop.Step(0.02);
        Assert.Empty(Errors);
        Assert.Equal(Silk.NET.OpenGL.GLEnum.NoError, RenderLoop.ActiveRenderer!.Device.Gl.GetError());
        return window.TakeScreenshot();
    }

    /// <summary>
    /// The window has a quarter of the interface's width and height, so (640, 360) reads pixel
    /// (160, 90). Fractions are cut off.
    /// </summary>
    static Colour ColourAt(Texture image, float x, float y) => image[(int)(x * Screen.Scale), (int)(y * Screen.Scale)];

    /// <summary>
    /// Sums the differences of the three channels, so it ranges from 0 to 3 for normal colours;
    /// alpha is ignored.
    /// </summary>
    static float Difference(Colour a, Colour b) => MathF.Abs(a.R - b.R) + MathF.Abs(a.G - b.G) + MathF.Abs(a.B - b.B);

    /// <summary>
    /// At a distance of 10 and with a vertical angle of 26 degrees, 2 * 10 * tan(13°) = 4.6 world
    /// units fit into the height. One unit at z = 0 thus spans about 156 interface units, and the
    /// view reaches about 4.1 units to each side. The positions that the tests read depend on these
    /// numbers.
    /// </summary>
    static Camera MakeCamera()
    {
        var camera = new SceneObject("Camera") { LocalPosition = new(0, 0, -10) }.Add<Camera>();
        camera.FieldOfView = 26;
        camera.Background = Colour.Black;
        return camera;
    }

    /// <summary>
    /// Reaches from -1 to 1 along x and y, and faces the camera of MakeCamera. Tests share this
    /// mesh, so they derive new vertices from it rather than change it.
    /// </summary>
    static readonly Mesh card = Mesh.CreateQuad("card", new(-1, -1, 0), new(0, 2, 0), new(2, 0, 0));

    static MeshRenderer MakeCard(Vector3 at, Material? material = null)
    {
        var renderer = new SceneObject("Card") { LocalPosition = at }.Add<MeshRenderer>();
        renderer.Mesh = card;
        if (material != null) renderer.SharedMaterials = [material];
        return renderer;
    }

    [Fact]
    public void A_lit_card_shows_its_colour_and_only_from_the_front()
    {
        MakeCamera();
        var red = MakeCard(new(1, 0, 0));
        red.Colour = new(1, 0.2f, 0.2f);
        var behind = MakeCard(new(-1.2f, 0, 0));
        // Turns its back to the camera. If backs were drawn, the card would cover x from about 297
        // to 609 and be seen at 450.
        behind.Obj.LocalAngles = new(0, 180, 0);
        var screenshot = Draw();
        var middle = ColourAt(screenshot, 800, 360);
        Assert.True(middle.R > 0.5f && middle.G < 0.4f && middle.B < 0.4f, middle.ToString());
        Assert.Equal(Colour.Black, ColourAt(screenshot, 450, 360));
        Assert.Equal(Colour.Black, ColourAt(screenshot, 1200, 600));
    }

    [Fact]
    public void A_renderers_own_material_colours_it()
    {
        MakeCamera();
        var card = MakeCard(default);
        // The tint goes to a new material, because other renderers use the default one too.
        card.Material = new Material(Material.Default);
        card.Material!.SetColour("_TintColor", new(0, 1, 0));
        var middle = ColourAt(Draw(), 640, 360);
        Assert.True(middle.G > 0.5f && middle.R < 0.4f, middle.ToString());
    }

    [Fact]
    public void Images_keep_their_colours_their_orientation_and_their_transparent_parts()
    {
        // The lower left quarter is red and the upper right one blue, while the other two stay
        // transparent. A flipped image would therefore show green where red or blue is expected,
        // and (500, 500) must show the green ground through the upper left quarter.
        var texture = new Texture(64, 64, "corners");
        texture.Fill(0, 0, 32, 32, new(1, 0, 0));
        texture.Fill(32, 32, 32, 32, new(0, 0, 1));
        var screenshot = Draw(painter =>
        {
            painter.FillRect(new(0, 0, 1280, 720), new(0, 1, 0));
            painter.DrawImage(texture, new(400, 200, 400, 400), Colour.White);
        });
        Assert.True(Difference(ColourAt(screenshot, 500, 300), new(1, 0, 0)) < 0.02f);
        Assert.True(Difference(ColourAt(screenshot, 700, 500), new(0, 0, 1)) < 0.02f);
        Assert.True(Difference(ColourAt(screenshot, 500, 500), new(0, 1, 0)) < 0.02f);
    }

    [Fact]
    public void Characters_fill_their_box_and_are_surrounded_by_their_outline()
    {
        var font = Font.Load(ContentFiles.Shipped, "Bundles/Font/display");
        var width = font.Width("HHH", 300);
        var screenshot = Draw(painter =>
            painter.DrawText(font, "HHH", 300, new(200, 300), Colour.White, new TextOutline(30, new(1, 0, 0))));
        int white = 0, red = 0;
        for (var x = 200f; x < 200 + width; x += 4)
            for (var y = 302f; y < 500; y += 4)
            {
                var colour = ColourAt(screenshot, x, y);
                // White has full red as well, so green has to be tested first to tell the letters
                // from their outline.
                if (colour.G > 0.9f) white++;
                else if (colour.R > 0.9f) red++;
            }
        // Each column has 50 samples, from y = 302 to 498 in steps of 4.
        var all = width / 4 * 50;
        Assert.InRange(white / all, 0.4f, 0.95f);
        Assert.InRange(red / all, 0.02f, 0.4f);
        Assert.Equal(Colour.Black, ColourAt(screenshot, 150, 400));
    }

    [Fact]
    public void Prewarming_changes_no_pixel()
    {
        var canvas = new SceneObject("Canvas").Add<Canvas>();
        new SceneObject("Ground", canvas.Obj).Add<Image>().Colour = new(0.2f, 0.5f, 0.8f);
        var later = new SceneObject("Later", canvas.Obj) { Active = false };
        later.Add<Image>();
        // Both images fill the canvas, so the later one would cover the ground if prewarming left
        // it visible.
        foreach (var child in canvas.Obj.Children) child.Area!.Stretch();
        var before = Draw();
        canvas.Prewarm(later);
        Assert.Equal(before.Pixels.ToArray(), Draw().Pixels.ToArray());
    }

    [Fact]
    public void A_mask_shows_only_what_lies_in_its_shape()
    {
        var shape = new Texture(40, 40, "ring");
        // Only the middle is opaque. Stretched to 400 units, it covers x from 300 to 500 and y
        // from 200 to 400, so (230, 130) lies in the mask's rectangle but not in its shape.
        shape.Fill(10, 10, 20, 20, Colour.White);
        var mask = new Sprite(shape);
        var screenshot = Draw(painter =>
        {
            painter.PushMask(mask, new(200, 100, 400, 400));
            painter.FillRect(new(0, 0, 1280, 720), Colour.White);
            // PopClip ends a mask too; the small square painted next lies outside the mask and
            // shows that it no longer applies.
            painter.PopClip();
            painter.FillRect(new(1000, 100, 50, 50), Colour.White);
        });
        Assert.Equal(Colour.White, ColourAt(screenshot, 400, 300));
        Assert.Equal(Colour.Black, ColourAt(screenshot, 230, 130));
        Assert.Equal(Colour.White, ColourAt(screenshot, 1020, 120));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    public void A_camera_can_render_to_a_texture_that_another_one_shows(int samples)
    {
        window.Samples = samples;
        var screen = new RenderTexture(64, 64, "screen");
        var inner = MakeCamera();
        inner.Target = screen;
        inner.Background = new(0, 0, 1);
        // The lower depth makes this camera draw first, so the texture is complete when the other
        // one shows it.
        inner.Depth = -1;
        // Leaves only the background and the canvas, which keeps the card that shows the texture
        // from being drawn into it.
        inner.Layers = LayerMask.None;
        var canvas = new SceneObject("Canvas").Add<Canvas>();
        canvas.Camera = inner;
        var page = new SceneObject("Page", canvas.Obj).Add<Image>();
        page.Colour = new(1, 0, 0);
        page.Obj.Area!.SizeDelta = new(64, 32);
        // Moves the page up by half its height, so it covers the upper half of the texture. A
        // flipped texture would swap the two expected colours.
        page.Obj.Area.AnchoredPosition = new(0, 16);
        MakeCamera();
        MakeCard(default, new Material("Game/Blend") { MainTexture = screen });
        var screenshot = Draw();
        Assert.True(Difference(ColourAt(screenshot, 640, 330), new(0, 0, 1)) < 0.02f);
        Assert.True(Difference(ColourAt(screenshot, 640, 390), new(1, 0, 0)) < 0.02f);
    }

    [Fact]
    public void Models_can_be_drawn_between_layers_of_the_interface()
    {
        var world = MakeCamera();
        world.Layers = Layers.Mask("Default");
        var models = MakeCamera();
        models.Layers = Layers.Mask("Model");
        models.Depth = 1;
        // Keeps the colours that the world camera and its page have left, and clears only the
        // depth, so the model appears on top of them.
        models.Clear = CameraClear.Depth;
        var card = MakeCard(default);
        card.Obj.Layer = "Model";
        card.Colour = new(1, 0, 0);
        MakePage(world, new(0, 1, 0), 0);
        // This page covers x from 640 to 1040, the green one 440 to 840, and the card about 484 to
        // 796. So x = 600 shows the card on green, and x = 700 shows blue over the card.
        MakePage(null, new(0, 0, 1), 200);
        var screenshot = Draw();
        Assert.Equal(new Colour(0, 1, 0), ColourAt(screenshot, 600, 680));
        Assert.True(ColourAt(screenshot, 600, 360) is { R: > 0.5f, G: < 0.4f });
        Assert.Equal(new Colour(0, 0, 1), ColourAt(screenshot, 700, 360));

        static void MakePage(Camera? camera, Colour colour, float x)
        {
            var canvas = new SceneObject("Canvas").Add<Canvas>();
            canvas.Camera = camera;
            var page = new SceneObject("Page", canvas.Obj).Add<Image>();
            page.Colour = colour;
            page.Obj.Area!.SizeDelta = new(400, 720);
            page.Obj.Area.AnchoredPosition = new(x, 0);
        }
    }

    [Fact]
    public void Sprites_texts_and_lines_are_drawn_in_the_world_and_hidden_by_objects_in_front_of_them()
    {
        Resources.Files = ContentFiles.Shipped;
        var camera = MakeCamera();
        MakeSign(new(-1.5f, 0, 0)).Colour = new(1, 0, 0);
        var text = new SceneObject("Text") { LocalPosition = new(1.5f, 0, 0) }.Add<WorldText>();
        text.Content = "III\nIII";
        text.Size = 1.5f;
        text.Colour = new(0, 1, 0);
        var line = new SceneObject("Line").Add<LineRenderer>();
        line.Points = [new(-3, 1.5f, 0), new(3, 1.5f, 0)];
        line.Width = 0.3f;
        line.Colour = new(0, 0, 1);
        // Lies behind the wall at z = 2, as the camera looks along z from -10. The wall covers it
        // completely but leaves the red sign, the text and the line free.
        MakeSign(new(0, 0, 5));
        var wall = MakeCard(new(0, 0, 2));
        wall.Colour = Colour.Black;
        var screenshot = Draw();
        Assert.Equal(new Colour(1, 0, 0), WorldColourAt(-1.5f, 0));
        Assert.Equal(new Colour(0, 0, 1), WorldColourAt(0, 1.5f));
        Assert.True(WorldColourAt(0, 0).R < 0.6f, "The wall hides the sign behind it.");
        var green = 0;
        // Takes about 60 samples across the upper line of text. At least 10 must hit a letter, and
        // no more than 50 may, since there are gaps between the letters.
        for (var x = 0.6f; x < 2.4f; x += 0.03f)
            if (WorldColourAt(x, 0.7f).G > 0.8f) green++;
        Assert.InRange(green, 10, 50);

        static SpriteRenderer MakeSign(Vector3 at)
        {
            var sign = new SceneObject("Sign") { LocalPosition = at }.Add<SpriteRenderer>();
            sign.Sprite = new Sprite(Texture.White);
            sign.Size = new(1, 1);
            return sign;
        }

        Colour WorldColourAt(float x, float y)
        {
            // ToScreen returns interface units, which is what ColourAt expects.
            var point = camera.ToScreen(new(x, y, 0));
            return ColourAt(screenshot, point.X, point.Y);
        }
    }

    [Fact]
    public void The_material_of_a_group_paints_all_elements_that_have_none()
    {
        var group = new SceneObject("canvas").Add<Canvas>().Obj.Add<Group>();
        group.Material = new Material("UI/Grey");
        var ownMaterial = new Material("UI/Focus");
        ownMaterial.SetColour("_AddColor", new(0, 0, 0, 0));
        foreach (var (x, material) in new[] { (-100, null), (100, ownMaterial) })
        {
            var image = new SceneObject("image", group.Obj).Add<Image>();
            (image.Obj.Area!.SizeDelta, image.Obj.Area.AnchoredPosition) = (new(100, 100), new(x, 0));
            (image.Colour, image.Material) = (new(1, 0, 0), material);
        }
        var screenshot = Draw();
        var (grey, red) = (ColourAt(screenshot, 540, 360), ColourAt(screenshot, 740, 360));
        // The left image is red but has no material, so the group's makes its channels equal. The
        // right one keeps its own material and stays red.
        Assert.True(grey.R > 0.1f && grey.R == grey.G && red.R > 0.9f && red.G < 0.1f, $"{grey} {red}");
    }

    [Fact]
    public void Every_shader_compiles_and_shows_something()
    {
        foreach (var name in Shaders.Names)
        {
            var shader = Shaders.Find(name)!;
            // Flat shaders are left out here, but the next loop uses them too, on skinned meshes.
            if (shader.Stage == DrawStage.Flat) continue;
            MakeCard(default, new Material(name));
        }
        var bones = new SceneObject("Bone");
        foreach (var name in Shaders.Names)
        {
            var skinned = new SceneObject("Skinned").Add<SkinnedMeshRenderer>();
            skinned.Mesh = new(card.Vertices, card.Indices, "card", [.. card.Vertices.Select(_ => new BoneWeights(0, 0, 1, 0))]);
            skinned.Bones = [bones];
            skinned.InverseBindMatrices = [Matrix4x4.Identity];
            skinned.Outline = true;
            skinned.SharedMaterials = [new Material(name)];
        }
        MakeCamera();
        MakeCard(new(0, -1, 0), new Material("Game/Floor")).Obj.LocalAngles = new(90, 0, 0);
        MakeCard(new(0, -1, 0), new Material("Game/Sea")).Obj.LocalAngles = new(90, 0, 0);
        new SceneObject("Light").Add<WorldLight>().Light = new() { Lamps = 1, Vignette = 1 };
        // The cards lie on top of each other, so the pixel only shows that something was drawn.
        // Draw itself fails if errors were logged.
        Assert.NotEqual(Colour.Black, ColourAt(Draw(), 640, 360));
    }

    [Fact]
    public void A_coloured_outline_surrounds_the_figure_and_what_it_holds_even_behind_a_wall()
    {
        MakeCamera();
        var figure = new SceneObject("Figure") { LocalAngles = new(0, 0, 20) };
        var hand = new SceneObject("Hand", figure);
        var body = new SceneObject("Body", figure).Add<SkinnedMeshRenderer>();
        // Normals point away from the middle: the corner (-1, -1, 0) gets about (-0.71, -0.71, 0).
        body.Mesh = new([.. card.Vertices.Select(vertex => vertex with { Normal = Vector3.Normalize(vertex.Position), Colour = Vector4.One })],
            card.Indices, "body", [.. card.Vertices.Select(_ => new BoneWeights(0, 0, 1, 0))]);
        (body.Bones, body.InverseBindMatrices, body.OutlineColour) = ([hand], [Matrix4x4.Identity], new(1, 0, 0));
        // The shield covers the left half of the body, and the wall covers everything.
        var shield = MakeCard(new(-2, 0, -0.1f));
        shield.Obj.LocalScale = new(2);
        // The hand is a bone of the body, which makes the shield something the figure holds. It
        // keeps its place in the world although the figure is turned by 20 degrees.
        shield.Obj.SetParent(hand, keepWorld: true);
        MakeCard(new(0, 0, -3)).Obj.LocalScale = new(3);
        var screenshot = Draw();
        // The shield hides the body's left edge, and no red may appear around the shield either.
        Assert.Equal(0, CountRed(0, 630));
        // Red must show through the wall, but only as a thin line: a completely red right half of
        // the body would give about 3000 samples.
        Assert.InRange(CountRed(650, 1280), 20, 400);
        Assert.True(ColourAt(screenshot, 700, 360).G > 0.5f, "The wall hides the body.");

        int CountRed(int from, int to)
        {
            var count = 0;
            for (var x = from; x < to; x += 4)
                for (var y = 0; y < 720; y += 4)
                    if (ColourAt(screenshot, x, y) is { R: > 0.5f, G: < 0.3f }) count++;
            return count;
        }
    }

    [Fact]
    public void Ground_that_was_partly_out_of_view_is_complete_when_it_returns_together_with_an_equal_piece()
    {
        MakeCamera();
        var (left, right) = (Mesh.CreateQuad("left", new(-2, -1, 0), new(0, 2, 0), new(2, 0, 0)), card);
        var corners = right.Vertices.Select(vertex => vertex with { Position = vertex.Position + Vector3.UnitX });
        // The second quad's indices move up by 4, past the four vertices of the first. The pair
        // reaches from -2 to 2.
        var pair = new Mesh([.. left.Vertices, .. corners], [.. left.Indices, .. right.Indices.Select(index => index + 4)], "pair");
        var floor = new Material("Game/Floor");
        // The pair covers x from -6.5 to -2.5 here, so its left quad is entirely out of view,
        // which ends at about -4.1. This frame has to be drawn before the pair moves, or nothing
        // would have been out of view.
        var first = MakePair(new(-4.5f, 0, 0));
        Draw();
        first.LocalPosition = new(-2, 0, 0);
        MakePair(new(2, 0, 0));
        var screenshot = Draw();
        // These are the middles of the four quads, at about -3, -1, 1 and 3 in the world.
        foreach (var x in (float[])[170, 480, 800, 1110]) Assert.NotEqual(Colour.Black, ColourAt(screenshot, x, 360));

        SceneObject MakePair(Vector3 at)
        {
            var renderer = MakeCard(at, floor);
            renderer.Mesh = pair;
            return renderer.Obj;
        }
    }

    [Fact]
    public void Equal_objects_need_one_draw_call_and_a_steady_frame_allocates_no_memory()
    {
        MakeCamera();
        // Eight columns and five rows, each card 0.6 wide and 1 apart, so none overlap. Their 40 *
        // 2 triangles must fit into one draw call although the depths differ.
        for (var i = 0; i < 40; i++) MakeCard(new(i % 8 - 4, i / 8 - 2, i * 0.01f)).Obj.LocalScale = new(0.3f);
        Draw();
        Assert.Equal(1, window.DrawStats.DrawCalls);
        Assert.Equal(80, window.DrawStats.Triangles);
        // These frames may still allocate; only the ten after them have to be steady.
        for (var i = 0; i < 50; i++) Loop.Step(0.02);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 10; i++) Loop.Step(0.02);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - bytes);
    }
}
