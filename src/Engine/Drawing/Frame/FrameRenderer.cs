using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Draws what cameras see and canvases paint with the graphics card.</summary>
sealed class FrameRenderer
{
    /// <summary>The width of the ink line round toys, in interface units.</summary>
    const float OutlineWidth = 1.5f;

    /// <summary>
    /// How long a frame may take, in seconds, and how often, before a program that stands in for a graphics card leaves the outlines out.
    /// </summary>
    const double SlowFrameSeconds = 1 / 30.0;
    const int MaxSlowFrames = 60;

    [StructLayout(LayoutKind.Sequential)]
    struct FrameUniforms { public Matrix4x4 View; public Vector4 Eye, Sun, SunColour, Sky, Ground, Haze, HazeRange, Rim, Misc, TopRect; }

    readonly GraphicsDevice device;
    readonly RenderTargets targets;
    readonly GroundShadowMap ground;
    readonly MeshBatches solid, floor, clear;
    readonly PaintRenderer paintRenderer;
    readonly Painter painter = new(), worldPainter = new(flat: false);
    readonly uint uniformBuffer;
    SceneLighting light = SceneLighting.Day;
    uint screenFramebuffer;
    int samples, slowFrames;
    double frameStart;

    /// <summary>
    /// From what is to be seen to what is drawn, which may reach further. A driver that stands in for a graphics card takes long for
    /// whatever it has to cut at its edges, and together with it for hundreds of triangles. What lies beyond those of the picture costs
    /// it nothing.
    /// </summary>
    Matrix4x4 guardBand = Matrix4x4.Identity;
    ShaderFeatures lamps;

    public FrameRenderer(GraphicsDevice device, bool inMemory)
    {
        this.device = device;
        targets = new(device, inMemory);
        ground = new(device);
        (solid, floor, clear) = (new(device), new(device), new(device));
        paintRenderer = new(device);
        uniformBuffer = device.Gl.GenBuffer();
        device.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, uniformBuffer);
        Samples = device.IsSoftware ? 0 : 4;
    }

    public GraphicsDevice Device => device;

    /// <summary>The number of the frame that holds the window's finished picture.</summary>
    public uint WindowFramebuffer => targets.WindowFramebuffer(Screen.PixelWidth, Screen.PixelHeight);

    /// <summary>How many parts of a dot are drawn and blended; 0 for hard edges.</summary>
    public int Samples { get; set; }

    public bool OutlinesEnabled { get; set; } = true;

    /// <summary>After a frame was shown. A clock that is turned by hand sees no time pass, so that its pictures are always whole.</summary>
    public void MeasureFrameTime()
    {
        var isLong = Time.RealSeconds - frameStart > SlowFrameSeconds;
        slowFrames = isLong ? slowFrames + 1 : Math.Max(0, slowFrames - 2);
        if (device.IsSoftware && slowFrames > MaxSlowFrames) OutlinesEnabled = false;
    }

    public void Begin(IReadOnlyList<CameraView> views)
    {
        frameStart = Time.RealSeconds;
        var isCalm = device.DeleteUnused();
        device.DrawCalls = device.Triangles = 0;
        WorldLight.UpdateCurrent();
        light = WorldLight.Current;
        lamps = light.Lamps > 0 ? ShaderFeatures.Lamps : 0;
        GlobalShaderValues.SetVector("_Shallow", new(light.Shallow, 1));
        GlobalShaderValues.SetVector("_Deep", new(light.Deep, 1));
        GlobalShaderValues.SetVector("_Foam", new(light.Foam, 1));
        ground.CollectCasters(light.Sun, views);
        // Where the processor draws, this waits for all that was begun, and so does the ground if the map isn't ready by then.
        // Now the frame before has been shown, and nothing else is under way.
        UploadFrameUniforms(Matrix4x4.Identity, default, Vector2.One, 1, false);
        ground.Draw();
        samples = Shaders.Detail >= 200 ? Samples : 0;
        screenFramebuffer = targets.ScreenFramebuffer(Screen.PixelWidth, Screen.PixelHeight, samples);
        device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, screenFramebuffer);
        device.Gl.Viewport(0, 0, (uint)Screen.PixelWidth, (uint)Screen.PixelHeight);
        device.Gl.ClearColor(0, 0, 0, 1);
        device.Gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        if (isCalm && device.IsSoftware) FlushEarlierPasses();
    }

    /// <summary>
    /// Where the processor draws, several passes are on their way at once, and the driver keeps what each was drawn from, removed or not,
    /// until as many are on their way again.
    /// </summary>
    void FlushEarlierPasses()
    {
        const int passes = 8;
        for (var i = 0; i < passes; i++)
        {
            device.Gl.Flush();
            device.Gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        }
    }

    public void End()
    {
        if (samples > 0) targets.ResolveScreen(WindowFramebuffer);
        device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        FlushSoftwareRenderer();
    }

    /// <summary>Where the processor draws, the other cores begin with what they have been given, while this one goes on.</summary>
    void FlushSoftwareRenderer()
    {
        if (device.IsSoftware) device.Gl.Flush();
    }

    /// <summary>After all that belongs to a camera's picture was drawn.</summary>
    public void FinishCamera(Camera camera)
    {
        if (camera.Target is { } picture && samples > 0) targets.ResolveTexture(picture);
    }

    void UploadFrameUniforms(in Matrix4x4 view, Vector3 eye, Vector2 size, float farther, bool corrected)
    {
        var values = new FrameUniforms
        {
            View = view * guardBand,
            Eye = new(eye, light.Lamps),
            Sun = new(light.Sun, ground.Height),
            SunColour = new(light.SunColour, 0),
            Sky = new(light.Sky, 0),
            Ground = new(light.Ground, 0),
            Haze = new(light.Haze, corrected ? 1 : 0),
            HazeRange = new(light.HazeNear * farther, light.HazeFar * farther, light.HazeAmount, 0),
            Rim = new(light.Rim, light.Gloss),
            Misc = new((float)(Time.Seconds % 3600), size.X / size.Y, OutlineWidth * 2 / size.Y * guardBand.M11, ground.PixelSize),
            TopRect = ground.Rect,
        };
        device.Gl.BindBuffer(BufferTargetARB.UniformBuffer, uniformBuffer);
        device.Gl.BufferData(BufferTargetARB.UniformBuffer, new ReadOnlySpan<FrameUniforms>(in values), BufferUsageARB.StreamDraw);
    }

    /// <summary>Directs drawing to a camera's part of its target, and gives its size in interface units.</summary>
    Vector2 Aim(Camera? camera)
    {
        var picture = camera?.Target;
        device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, picture == null ? screenFramebuffer : targets.TextureFramebuffer(picture, samples));
        var rect = camera?.ScreenRect ?? new(0, 0, Screen.Width, Screen.Height);
        var whole = picture == null ? Screen.Size : new(picture.Width, picture.Height);
        var scale = picture == null ? Screen.Scale : 1;
        int x = (int)MathF.Round(rect.X * scale), y = (int)MathF.Round(rect.Y * scale);
        var (width, height) = ((uint)MathF.Round(rect.Right * scale - x), (uint)MathF.Round(rect.Top * scale - y));
        guardBand = Matrix4x4.Identity;
        // There is room on all sides when the picture is whole, and half of it is whole dots.
        var isEven = width % 2 == 0 && height % 2 == 0;
        if (device.IsSoftware && rect.Size == whole && isEven)
        {
            guardBand = Matrix4x4.CreateScale(0.5f, 0.5f, 1);
            device.Gl.Viewport(x - (int)width / 2, y - (int)height / 2, width * 2, height * 2);
        }
        else device.Gl.Viewport(x, y, width, height);
        device.Gl.Scissor(x, y, width, height);
        return rect.Size;
    }

    public void Draw(CameraView view)
    {
        var camera = view.Camera;
        var size = Aim(camera);
        if (size.X < 1 || size.Y < 1) return;
        Clear(camera);
        BeginView(view, size);
        var use = Shaders.Detail switch { < 200 => ShaderFeatures.Simple, < 400 => ShaderFeatures.None, _ => ShaderFeatures.Fine };

        solid.Prepare(view.Solid);
        foreach (var run in solid.Batches) DrawBatch(solid, run, use | lamps);
        FlushSoftwareRenderer();
        foreach (var run in solid.Batches) DrawOutlines(solid, run, use);
        FlushSoftwareRenderer();

        floor.Prepare(view.Ground);
        foreach (var run in floor.Batches) DrawGround(view, run, use | lamps);
        FlushSoftwareRenderer();

        DrawTransparent(view, use | lamps);
        if (view.Ground.Count == 0) return;
        if (Shaders.NextToPrewarm() is { } expected)
        {
            device.Precompile(expected.Program, ShaderFeatures.Skin | use | lamps);
            device.Precompile(expected.Program, ShaderFeatures.Skin | ShaderFeatures.Outline | use);
        }
        if (light.Vignette > 0) DrawVignette();
    }

    /// <summary>Wipes away what a camera doesn't draw over.</summary>
    void Clear(Camera camera)
    {
        var gl = device.Gl;
        gl.Enable(EnableCap.ScissorTest);
        gl.DepthMask(true);
        var behind = camera.Background ?? new(MathF.Sqrt(light.Haze.X), MathF.Sqrt(light.Haze.Y), MathF.Sqrt(light.Haze.Z));
        gl.ClearColor(behind.R * behind.A, behind.G * behind.A, behind.B * behind.A, behind.A);
        var colour = camera.Clear == CameraClear.Everything ? ClearBufferMask.ColorBufferBit : 0;
        if (camera.Clear != CameraClear.Nothing) gl.Clear(ClearBufferMask.DepthBufferBit | colour);
        gl.Disable(EnableCap.ScissorTest);
    }

    /// <summary>Makes ready to draw what a camera sees, from what hides other things on.</summary>
    void BeginView(CameraView view, Vector2 size)
    {
        UploadFrameUniforms(view.ViewProjection, view.Eye, size, view.Camera.FocusDistance / Camera.DefaultFocusDistance, view.Camera.ColourCorrection);
        device.Bind(ShaderProgram.GroundUnit, ground.Texture == 0 ? device.Handle(Texture.White) : ground.Texture);
        device.Gl.Enable(EnableCap.DepthTest);
        device.SetBlend(BlendMode.None);
    }

    void DrawBatch(MeshBatches batches, in MeshBatches.Batch run, ShaderFeatures use)
    {
        device.Switch(EnableCap.CullFace, !batches[run].Material.Shader.TwoSided);
        batches.Draw(run, use);
    }

    /// <summary>
    /// Draws a piece of the ground. If the processor has to draw it, only what lies on the screen, and where neither shadow nor lamplight
    /// falls with a program that doesn't look for any.
    /// </summary>
    void DrawGround(CameraView view, in MeshBatches.Batch run, ShaderFeatures use)
    {
        ref readonly var item = ref floor[run];
        var isTurned = item.Place != Matrix4x4.CreateTranslation(item.Place.Translation);
        if (ground.Shaded == null || run.Count > 1 || isTurned)
        {
            DrawBatch(floor, run, use);
            return;
        }
        var part = item.Mesh.Parts[item.Part];
        var bright = ground.Shaded.Sort(item.Mesh, part, item.Place.Translation, view, out var indices);
        if (indices.Length == 0) return;
        if (!item.Material.Shader.HasBrightVariant) bright = 0;
        device.UpdateIndices(item.Mesh, part.FirstIndex, indices);
        device.Switch(EnableCap.CullFace, !item.Material.Shader.TwoSided);
        if (bright > 0) floor.Draw(run, use | ShaderFeatures.Bright, only: part with { IndexCount = bright });
        var dark = part with { FirstIndex = part.FirstIndex + bright, IndexCount = indices.Length - bright };
        if (dark.IndexCount > 0) floor.Draw(run, use, only: dark);
    }

    /// <summary>Draws the ink line round a thing: its far side, a little larger.</summary>
    void DrawOutlines(MeshBatches batches, in MeshBatches.Batch run, ShaderFeatures use)
    {
        if (!run.HasOutline) return;
        var isWanted = OutlinesEnabled && Shaders.Detail >= 200;
        // Lines that an effect draws say something, and are there at any quality.
        if (!isWanted && !batches[run].Material.Shader.HasOutline) return;
        device.Gl.Enable(EnableCap.CullFace);
        device.Gl.CullFace(TriangleFace.Front);
        batches.Draw(run, ShaderFeatures.Outline | use);
        device.Gl.CullFace(TriangleFace.Back);
    }

    /// <summary>
    /// Draws what one can see through, from far to near: meshes at once, flat things together as long as no mesh lies between them.
    /// </summary>
    void DrawTransparent(CameraView view, ShaderFeatures use)
    {
        var gl = device.Gl;
        gl.DepthMask(false);
        clear.Prepare(view.Clear);
        worldPainter.Begin();
        foreach (var run in clear.Batches)
        {
            ref readonly var item = ref clear[run];
            if (item.Mesh == null)
            {
                worldPainter.Place = Matrix4x4.Identity;
                view.Paintables[item.Part].Paint(worldPainter, view);
                continue;
            }
            FlushWorldPainter(view);
            var shader = item.Material.Shader;
            device.SetBlend(shader.Blend);
            if (shader.HasDepthPrepass)
            {
                gl.ColorMask(false, false, false, false);
                gl.DepthMask(true);
                DrawBatch(clear, run, use);
                gl.ColorMask(true, true, true, true);
                gl.DepthMask(false);
            }
            DrawBatch(clear, run, use);
            if (shader.HasDepthPrepass) DrawOutlines(clear, run, use & ~ShaderFeatures.Lamps);
        }
        FlushWorldPainter(view);
        gl.DepthMask(true);
    }

    void FlushWorldPainter(CameraView view)
    {
        if (worldPainter.BatchCount == 0) return;
        // What lies on the ground or on a wall must not flicker with it.
        device.Gl.Enable(EnableCap.PolygonOffsetFill);
        device.Gl.PolygonOffset(-2, -2);
        paintRenderer.Draw(worldPainter, view.ViewProjection * guardBand);
        device.Gl.Disable(EnableCap.PolygonOffsetFill);
        worldPainter.Begin();
    }

    void DrawVignette()
    {
        device.Gl.Disable(EnableCap.DepthTest);
        device.Gl.Disable(EnableCap.CullFace);
        device.SetBlend(BlendMode.Multiply);
        var program = device.GetProgram("vignette", ShaderFeatures.None);
        program.Use();
        device.Gl.Uniform4(program.At, new Vector4(0, 0, guardBand.M11, guardBand.M22));
        device.Gl.Uniform1(program.Amount, light.Vignette);
        device.DrawQuad();
    }

    public void Paint(ICanvas canvas)
    {
        painter.Begin();
        canvas.Paint(painter);
        if (painter.BatchCount == 0) return;
        // A camera that sees a part of the screen only still lies under canvases of the whole.
        var size = Aim(canvas.Camera is { Target: not null } camera ? camera : null);
        device.Gl.Disable(EnableCap.DepthTest);
        paintRenderer.Draw(painter, Matrix4x4.CreateScale(2 / size.X, 2 / size.Y, 0) * Matrix4x4.CreateTranslation(-1, -1, 0) * guardBand);
    }
}
