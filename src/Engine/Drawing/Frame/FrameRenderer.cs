using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The OpenGL renderer for the cameras' views and the canvases.</summary>
sealed class FrameRenderer
{
    /// <summary>The width of outlines, in interface units.</summary>
    const float OutlineWidth = 1.5f;

    /// <summary>
    /// Frames that take longer than this count as slow. With software rendering, outlines are turned off after more than
    /// <see cref="MaxSlowFrames"/> slow frames. Each faster frame makes up for two slow ones.
    /// </summary>
    const double SlowFrameSeconds = 1 / 30.0;
    const int MaxSlowFrames = 60;

    [StructLayout(LayoutKind.Sequential)]
    struct FrameUniforms { public Matrix4x4 View; public Vector4 Eye, Sun, SunColour, Sky, Ground, Haze, HazeRange, Rim, Misc, TopRect; }

    readonly GraphicsDevice device;
    readonly RenderTargets targets;
    readonly GroundShadowMap groundShadows;
    readonly MeshBatches solidBatches, floorBatches, transparentBatches;
    readonly PaintRenderer paintRenderer;
    readonly Painter painter = new(), worldPainter = new(flat: false);
    readonly List<SceneObject> highlightedFigures = [];
    readonly uint uniformBuffer;
    SceneLighting lighting = WorldLight.Current;
    uint screenFramebuffer;
    int samples, slowFrames;
    double frameStart;

    /// <summary>
    /// A transformation that shrinks everything into the middle of a viewport larger than the image. Software renderers are slow at
    /// clipping triangles at the edges of the viewport, and each clipped one slows down hundreds of others. With a larger viewport hardly
    /// any triangle needs clipping, and pixels outside the image cost nothing.
    /// </summary>
    Matrix4x4 guardBand = Matrix4x4.Identity;
    ShaderFeatures lampFeature;

    public FrameRenderer(GraphicsDevice device, bool inMemory)
    {
        this.device = device;
        targets = new(device, inMemory);
        groundShadows = new(device);
        (solidBatches, floorBatches, transparentBatches) = (new(device), new(device), new(device));
        paintRenderer = new(device);
        uniformBuffer = device.Gl.GenBuffer();
        Samples = device.IsSoftware ? 0 : 4;
    }

    public GraphicsDevice Device => device;

    /// <summary>The framebuffer that holds the window's finished image.</summary>
    public uint WindowFramebuffer => targets.WindowFramebuffer(Screen.PixelWidth, Screen.PixelHeight);

    /// <summary>Samples per pixel for antialiasing; 0 for none, or if the driver doesn't support as many.</summary>
    public int Samples { get; set => field = value <= device.Gl.GetInteger(GLEnum.MaxSamples) ? value : 0; }

    public bool OutlinesEnabled { get; set; } = true;

    /// <summary>
    /// Turns off outlines if software rendering takes too long. Called after each frame was
    /// shown. With a manual clock no time passes, so outlines always stay on.
    /// </summary>
    public void MeasureFrameTime()
    {
        var isSlow = Time.RealSeconds - frameStart > SlowFrameSeconds;
        slowFrames = isSlow ? slowFrames + 1 : Math.Max(0, slowFrames - 2);
        if (device.IsSoftware && slowFrames > MaxSlowFrames) OutlinesEnabled = false;
    }

    public void Begin(IReadOnlyList<CameraView> views)
    {
        frameStart = Time.RealSeconds;
        var isFullCleanUp = device.DeleteUnused();
        device.DrawCalls = device.Triangles = 0;
        WorldLight.UpdateCurrent();
        lighting = WorldLight.Current;
        lampFeature = lighting.Lamps > 0 ? ShaderFeatures.Lamps : 0;
        GlobalShaderValues.SetVector("_Shallow", new(lighting.Shallow, 1));
        GlobalShaderValues.SetVector("_Deep", new(lighting.Deep, 1));
        GlobalShaderValues.SetVector("_Foam", new(lighting.Foam, 1));
        groundShadows.CollectCasters(lighting.Sun, views);
        // With software rendering, the upload waits for all earlier drawing, and drawing the floor waits for its shadow map. So do both
        // here: the previous frame has been shown, and nothing else is being drawn.
        UploadFrameUniforms(Matrix4x4.Identity, default, Vector2.One, 1, false);
        groundShadows.Draw();
        samples = Shaders.Detail >= 200 ? Samples : 0;
        screenFramebuffer = targets.ScreenFramebuffer(Screen.PixelWidth, Screen.PixelHeight, samples);
        device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, screenFramebuffer);
        device.Gl.Viewport(0, 0, (uint)Screen.PixelWidth, (uint)Screen.PixelHeight);
        device.Gl.ClearColor(0, 0, 0, 1);
        device.Gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        if (isFullCleanUp && device.IsSoftware) FlushEarlierPasses();
    }

    /// <summary>
    /// Starts several empty passes, so that a software renderer frees deleted textures and meshes. It works on several passes at the same
    /// time, and keeps everything that a pass uses until as many new passes have been started.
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

    /// <summary>Lets a software renderer start on the commands so far, so that the other cores work while this thread continues.</summary>
    void FlushSoftwareRenderer()
    {
        if (device.IsSoftware) device.Gl.Flush();
    }

    /// <summary>Resolves the texture that a camera draws into. Called after its view and its canvases were drawn.</summary>
    public void FinishCamera(Camera camera)
    {
        if (camera.Target is { } texture && samples > 0) targets.ResolveTexture(texture);
    }

    void UploadFrameUniforms(in Matrix4x4 view, Vector3 eye, Vector2 size, float hazeScale, bool correctsColour)
    {
        var values = new FrameUniforms
        {
            View = view * guardBand,
            Eye = new(eye, lighting.Lamps),
            Sun = new(lighting.Sun, groundShadows.Height),
            SunColour = new(lighting.SunColour, 0),
            Sky = new(lighting.Sky, 0),
            Ground = new(lighting.Ground, 0),
            Haze = new(lighting.Haze, correctsColour ? 1 : 0),
            HazeRange = new(lighting.HazeNear * hazeScale, lighting.HazeFar * hazeScale, lighting.HazeAmount, 0),
            Rim = new(lighting.Rim, lighting.Gloss),
            Misc = new((float)(Time.Seconds % 3600), size.X / size.Y, OutlineWidth * 2 / size.Y * guardBand.M11, groundShadows.PixelSize),
            TopRect = groundShadows.Rect,
        };
        device.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, uniformBuffer);
        device.Gl.BufferData(BufferTargetARB.UniformBuffer, new ReadOnlySpan<FrameUniforms>(in values), BufferUsageARB.StreamDraw);
    }

    /// <summary>
    /// Binds the part of its target that a camera draws to, or the whole screen if the camera is null. Returns its size in interface units,
    /// or in pixels if the target is a texture.
    /// </summary>
    Vector2 BindTarget(Camera? camera)
    {
        var texture = camera?.Target;
        device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer,
            texture == null ? screenFramebuffer : targets.TextureFramebuffer(texture, samples));
        var rect = camera?.ScreenRect ?? new(0, 0, Screen.Width, Screen.Height);
        var wholeSize = texture == null ? Screen.Size : new(texture.Width, texture.Height);
        var scale = texture == null ? Screen.Scale : 1;
        int x = (int)MathF.Round(rect.X * scale), y = (int)MathF.Round(rect.Y * scale);
        var (width, height) = ((uint)MathF.Round(rect.Right * scale - x), (uint)MathF.Round(rect.Top * scale - y));
        guardBand = Matrix4x4.Identity;
        // Enlarge the viewport only if the camera covers its whole target, because the target's edges then cut off the rest. Half of the
        // size must be a whole number of pixels.
        var isEven = width % 2 == 0 && height % 2 == 0;
        if (device.IsSoftware && rect.Size == wholeSize && isEven)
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
        var size = BindTarget(camera);
        if (size.X < 1 || size.Y < 1) return;
        Clear(camera);
        BeginView(view, size);
        var features = Shaders.Detail switch { < 200 => ShaderFeatures.Simple, < 400 => ShaderFeatures.None, _ => ShaderFeatures.Fine };

        solidBatches.Prepare(view.Solid);
        foreach (var batch in solidBatches.Batches) DrawBatch(solidBatches, batch, features | lampFeature);
        FlushSoftwareRenderer();
        foreach (var batch in solidBatches.Batches) DrawOutlines(solidBatches, batch, features);
        FlushSoftwareRenderer();

        floorBatches.Prepare(view.Ground);
        foreach (var batch in floorBatches.Batches) DrawGround(view, batch, features | lampFeature);
        FlushSoftwareRenderer();

        DrawTransparent(view, features | lampFeature);
        DrawHighlights(view, features);
        if (view.Ground.Count == 0) return;
        if (Shaders.NextToPrewarm() is { } expected)
        {
            device.Precompile(expected.Program, ShaderFeatures.Skin | features | lampFeature);
            device.Precompile(expected.Program, ShaderFeatures.Skin | ShaderFeatures.Outline | features);
        }
        if (lighting.Vignette > 0) DrawVignette();
    }

    /// <summary>Clears colour and depth, only depth, or nothing, as the camera specifies.</summary>
    void Clear(Camera camera)
    {
        var gl = device.Gl;
        gl.Enable(EnableCap.ScissorTest);
        gl.DepthMask(true);
        var background = camera.Background ?? new(MathF.Sqrt(lighting.Haze.X), MathF.Sqrt(lighting.Haze.Y), MathF.Sqrt(lighting.Haze.Z));
        gl.ClearColor(background.R * background.A, background.G * background.A, background.B * background.A, background.A);
        var colour = camera.Clear == CameraClear.Everything ? ClearBufferMask.ColorBufferBit : 0;
        if (camera.Clear != CameraClear.Nothing) gl.Clear(ClearBufferMask.DepthBufferBit | colour);
        gl.Disable(EnableCap.ScissorTest);
    }

    /// <summary>Sets up the uniforms and the OpenGL state for a camera's view, starting with opaque meshes.</summary>
    void BeginView(CameraView view, Vector2 size)
    {
        UploadFrameUniforms(
            view.ViewProjection, view.Eye, size, view.Camera.FocusDistance / Camera.DefaultFocusDistance, view.Camera.ColourCorrection);
        device.Bind(ShaderProgram.GroundUnit, groundShadows.Texture == 0 ? device.GetHandle(Texture.White) : groundShadows.Texture);
        device.Gl.Enable(EnableCap.DepthTest);
        device.SetBlend(BlendMode.None);
    }

    void DrawBatch(MeshBatches batches, in MeshBatches.Batch batch, ShaderFeatures features)
    {
        device.SetEnabled(EnableCap.CullFace, !batches[batch].Material.Shader.TwoSided);
        batches.Draw(batch, features);
    }

    /// <summary>
    /// Draws a batch of the ground. With software rendering, only triangles in view are drawn, and triangles without shadow or lamplight
    /// use a faster program that doesn't read the shadow map.
    /// </summary>
    void DrawGround(CameraView view, in MeshBatches.Batch batch, ShaderFeatures features)
    {
        ref readonly var item = ref floorBatches[batch];
        var isRotatedOrScaled = item.Matrix != Matrix4x4.CreateTranslation(item.Matrix.Translation);
        if (groundShadows.ShadedCells == null || batch.Count > 1 || isRotatedOrScaled)
        {
            DrawBatch(floorBatches, batch, features);
            return;
        }
        var part = item.Mesh.Parts[item.Part];
        var brightCount = groundShadows.ShadedCells.Sort(item.Mesh, part, item.Matrix.Translation, view, out var indices);
        if (indices.Length == 0) return;
        if (!item.Material.Shader.HasBrightVariant) brightCount = 0;
        device.UpdateIndices(item.Mesh, part.FirstIndex, indices);
        device.SetEnabled(EnableCap.CullFace, !item.Material.Shader.TwoSided);
        if (brightCount > 0) floorBatches.Draw(batch, features | ShaderFeatures.Bright, triangles: part with { IndexCount = brightCount });
        var shadedPart = part with { FirstIndex = part.FirstIndex + brightCount, IndexCount = indices.Length - brightCount };
        if (shadedPart.IndexCount > 0) floorBatches.Draw(batch, features, triangles: shadedPart);
    }

    /// <summary>Draws the outlines of a batch: the back faces of its mesh, slightly enlarged.</summary>
    void DrawOutlines(MeshBatches batches, in MeshBatches.Batch batch, ShaderFeatures features)
    {
        if (!batch.HasOutline) return;
        var isEnabled = OutlinesEnabled && Shaders.Detail >= 200;
        // Outlines that belong to an effect carry information, so they are drawn at any quality.
        if (!isEnabled && !batches[batch].Material.Shader.HasOutline) return;
        device.Gl.Enable(EnableCap.CullFace);
        device.Gl.CullFace(TriangleFace.Front);
        batches.Draw(batch, ShaderFeatures.Outline | features);
        device.Gl.CullFace(TriangleFace.Back);
    }

    /// <summary>
    /// Draws the coloured outlines of figures over everything that covers them. This has to be the last step in the
    /// world, because it overwrites the depth buffer there.
    /// </summary>
    void DrawHighlights(CameraView view, ShaderFeatures features)
    {
        highlightedFigures.Clear();
        CollectHighlighted(view.Solid);
        CollectHighlighted(view.Transparent);
        if (highlightedFigures.Count == 0) return;
        var gl = device.Gl;
        device.SetBlend(BlendMode.None);
        // Mark the area of each figure with the smallest depth, so that its outline, which follows right behind, only appears around it.
        gl.ColorMask(false, false, false, false);
        gl.DepthFunc(DepthFunction.Always);
        gl.DepthRange(0, 0);
        DrawFigures(solidBatches, view.Solid, isOutline: false);
        DrawFigures(transparentBatches, view.Transparent, isOutline: false);
        gl.ColorMask(true, true, true, true);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.DepthRange(0.0001, 0.0001);
        device.SetEnabled(EnableCap.CullFace, true);
        // A figure that is partly below the floor has no outline there.
        gl.Enable(EnableCap.ClipDistance0);
        DrawFigures(solidBatches, view.Solid, isOutline: true);
        DrawFigures(transparentBatches, view.Transparent, isOutline: true);
        gl.Disable(EnableCap.ClipDistance0);
        gl.DepthRange(0, 1);

        void CollectHighlighted(DrawList items)
        {
            for (var i = 0; i < items.Count; i++)
                if (items[i].Renderer is SkinnedMeshRenderer { OutlineColour.A: > 0, Figure: var figure } && !highlightedFigures.Contains(figure))
                    highlightedFigures.Add(figure);
        }

        bool IsHighlighted(SceneObject obj)
        {
            foreach (var figure in highlightedFigures)
                if (obj.IsWithin(figure)) return true;
            return false;
        }

        void DrawFigures(MeshBatches batches, DrawList items, bool isOutline)
        {
            for (var i = 0; i < items.Count; i++)
            {
                ref readonly var item = ref items[i];
                if (item.Renderer is not { } renderer || !IsHighlighted(renderer.Obj)) continue;
                var batch = new MeshBatches.Batch { First = i, Count = 1, HasOutline = item.HasOutline };
                if (isOutline)
                {
                    if (renderer is SkinnedMeshRenderer { OutlineColour: { A: > 0 } colour })
                        batches.Draw(batch, ShaderFeatures.Outline | features, outline: colour);
                    continue;
                }
                // Lamps make no difference here, but with them the figure's own programs are reused instead of compiling others.
                DrawBatch(batches, batch, features | lampFeature);
                DrawOutlines(batches, batch, features);
            }
        }
    }

    /// <summary>
    /// Draws transparent objects from far to near. Flat ones are collected and drawn together until a mesh comes between them.
    /// </summary>
    void DrawTransparent(CameraView view, ShaderFeatures features)
    {
        var gl = device.Gl;
        gl.DepthMask(false);
        transparentBatches.Prepare(view.Transparent);
        worldPainter.Begin();
        foreach (var batch in transparentBatches.Batches)
        {
            ref readonly var item = ref transparentBatches[batch];
            if (item.Mesh == null)
            {
                worldPainter.Transform = Matrix4x4.Identity;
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
                DrawBatch(transparentBatches, batch, features);
                gl.ColorMask(true, true, true, true);
                gl.DepthMask(false);
            }
            DrawBatch(transparentBatches, batch, features);
            if (shader.HasDepthPrepass) DrawOutlines(transparentBatches, batch, features & ~ShaderFeatures.Lamps);
        }
        FlushWorldPainter(view);
        gl.DepthMask(true);
    }

    void FlushWorldPainter(CameraView view)
    {
        if (worldPainter.BatchCount == 0) return;
        // Prevent flat objects from flickering where they lie on the ground or on a wall.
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
        device.Gl.Uniform1(program.Amount, lighting.Vignette);
        device.DrawQuad();
    }

    public void Paint(ICanvas canvas)
    {
        painter.Begin();
        canvas.Paint(painter);
        if (painter.BatchCount == 0) return;
        // Canvases cover the whole screen even if their camera draws only to a part of it.
        var size = BindTarget(canvas.Camera is { Target: not null } camera ? camera : null);
        device.Gl.Disable(EnableCap.DepthTest);
        paintRenderer.Draw(painter, Matrix4x4.CreateScale(2 / size.X, 2 / size.Y, 0) * Matrix4x4.CreateTranslation(-1, -1, 0) * guardBand);
    }
}
