using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// A texture of the floor seen from above, which holds sunlight, contact shadows and lamplight. To cast a shadow, a mesh is projected onto
/// the floor along the sun's direction, which is exact because the floor is flat. The shadows of static objects are drawn once. Each frame
/// only restores the areas around moving objects and draws their shadows again.
/// </summary>
sealed class GroundShadowMap(GraphicsDevice device)
{
    /// <summary>
    /// The resolution of the map. Software rendering uses fewer pixels per cell of
    /// the ground, because each costs more and its windows are small.
    /// </summary>
    const int PixelsPerCell = 64, SoftwarePixelsPerCell = 48, MaxSidePixels = 2048;

    /// <summary>How many frames an object must stand still before it counts as static.</summary>
    const int FramesUntilStatic = 20;

    /// <summary>A soft round shadow.</summary>
    /// <param name="Area">x and z of its centre, then half its size along x and z.</param>
    readonly record struct Blob(Vector4 Area, float Strength);

    /// <summary>A rectangle of the map, in pixels.</summary>
    readonly record struct PixelRect(int X0, int Y0, int X1, int Y1)
    {
        public bool Overlaps(in PixelRect other) => X1 >= other.X0 && Y1 >= other.Y0 && X0 <= other.X1 && Y0 <= other.Y1;
        public bool Contains(in PixelRect other) => X0 <= other.X0 && Y0 <= other.Y0 && X1 >= other.X1 && Y1 >= other.Y1;
    }

    readonly DrawList staticCasters = new(), movingCasters = new(), castersToRedraw = new();
    readonly MeshBatches batches = new(device);
    readonly List<Blob> staticBlobs = [], movingBlobs = [];

    /// <summary>Areas of the map that have changed since they were last copied from the map of static shadows.</summary>
    readonly List<PixelRect> dirtyRects = [];

    /// <summary>The bounds of the shadows that the last call of <see cref="MarkShaded"/> marked.</summary>
    readonly List<Bounds> markedBounds = [];

    /// <summary>The static objects whose shadows are on the map, with their matrices and the ground that they shade.</summary>
    readonly Dictionary<MeshRenderer, (Matrix4x4 Place, Bounds Shadow)> drawnCasters = [];

    readonly ShadowGrid staticShadedCells = new(), shadedCells = new();

    uint staticTexture, texture, staticFramebuffer, mapFramebuffer;
    int width, height;
    bool holdsLamps;
    (Vector3 Sun, float Height, Vector4 Rect, float Lamps) drawnConditions;
    (int Count, long Places) drawnItems;
    Vector3 sun;
    IReadOnlyList<CameraView> views = [];

    /// <summary>The area of the world that the map covers: x, z, width, depth. Its width is 0 if there is no floor.</summary>
    public Vector4 Rect { get; private set; }

    /// <summary>The height of the floor, from the global shader value "_PlaneY".</summary>
    public float Height { get; private set; }

    public float PixelSize => width == 0 ? 0 : Rect.Z / width;
    public uint Texture => texture;

    /// <summary>The cells that have shadow or lamplight in this frame; null on a GPU, which doesn't need them.</summary>
    public ShadowGrid? ShadedCells => device.IsSoftware && Rect.Z > 0 ? shadedCells : null;

    /// <summary>Finds the objects that cast shadows in this frame.</summary>
    /// <param name="sun">The direction towards the sun.</param>
    /// <param name="views">The views drawn in this frame. Moving objects are skipped if no view shows their shadow.</param>
    public void CollectCasters(Vector3 sun, IReadOnlyList<CameraView> views)
    {
        (this.sun, this.views) = (sun, views);
        Rect = FindFloorRect();
        Height = GlobalShaderValues.GetFloat("_PlaneY");
        staticCasters.Clear();
        movingCasters.Clear();
        staticBlobs.Clear();
        movingBlobs.Clear();
        if (Rect.Z <= 0) return;
        var all = Renderer.All;
        for (var i = 0; i < all.Count; i++)
            if (all[i] is MeshRenderer { CastsShadow: true, Mesh: { } mesh } renderer) Add(renderer, mesh);
        staticCasters.Sort();
        movingCasters.Sort();
    }

    void Add(MeshRenderer renderer, Mesh mesh)
    {
        if (!renderer.GetMaterial(0).HasShadow) return;
        var bounds = renderer.WorldBounds;
        if (IsOffMap(bounds)) return;
        var matrix = renderer.Obj.Matrix;
        CountStillFrames(renderer, matrix);
        var isStatic = renderer.StillFrames >= FramesUntilStatic && mesh.Skin == null && mesh.Version == 0;
        if (!isStatic && !IsVisible(GetShadowBounds(bounds))) return;
        var shadowMesh = isStatic ? mesh : mesh.ShadowMesh;
        for (var part = 0; part < shadowMesh.Parts.Length; part++)
        {
            var item = new DrawItem { Renderer = renderer, Mesh = shadowMesh, Part = part, Material = Material.Default, Matrix = matrix };
            (isStatic ? staticCasters : movingCasters).Add(item, DrawList.GroupKey(item));
        }
        var blob = GetBlob(renderer, mesh, matrix, bounds);
        if (blob.Strength > 0) (isStatic ? staticBlobs : movingBlobs).Add(blob);
    }

    bool IsOffMap(in Bounds bounds)
    {
        if (bounds.Max.Y < Height - 0.5f) return true;
        if (bounds.Max.X < Rect.X || bounds.Min.X > Rect.X + Rect.Z) return true;
        return bounds.Max.Z < Rect.Y || bounds.Min.Z > Rect.Y + Rect.W;
    }

    /// <summary>Counts the frames since an object last moved.</summary>
    static void CountStillFrames(MeshRenderer renderer, in Matrix4x4 matrix)
    {
        if (matrix == renderer.LastMatrix)
        {
            if (renderer.StillFrames < FramesUntilStatic) renderer.StillFrames++;
            return;
        }
        // A new object counts as static. Otherwise a new scene would draw all its shadows again in each of the first frames.
        renderer.StillFrames = renderer.LastMatrix == default ? FramesUntilStatic : 0;
        renderer.LastMatrix = matrix;
    }

    bool IsVisible(in Bounds bounds)
    {
        for (var i = 0; i < views.Count; i++)
            if (views[i].Sees(bounds)) return true;
        return false;
    }

    /// <summary>Returns the bounds of an object together with the ground that it may shade.</summary>
    Bounds GetShadowBounds(in Bounds bounds)
    {
        var offset = new Vector3(-sun.X, 0, -sun.Z) * (MathF.Max(bounds.Max.Y - Height, 0) / sun.Y);
        return bounds.With(bounds.Min + offset).With(bounds.Max + offset).Grow(0.6f);
    }

    /// <summary>
    /// Returns the soft shadow below an object that touches the ground, or below a figure. Its strength is 0 if there is none.
    /// </summary>
    Blob GetBlob(MeshRenderer renderer, Mesh mesh, in Matrix4x4 matrix, in Bounds bounds)
    {
        if (renderer is SkinnedMeshRenderer { Bones.Length: > 0 } figure) return GetBlob(figure);
        if (bounds.Min.Y > Height + 0.15f || mesh.Footprint.IsNone) return default;
        var footprint = mesh.Footprint.Transform(matrix);
        var (centre, size) = (footprint.Centre, footprint.Size);
        var up = new Vector3(matrix.M21, matrix.M22, matrix.M23);
        if (up.Y < .99f * up.Length())
        {
            // A tilted object touches the ground with another side, below its centre. If it is
            // only held low, it doesn't touch the ground and has no soft shadow.
            var (scale, meshSize) = (up.Length(), mesh.Bounds.Size);
            var thickness = scale * MathF.Min(meshSize.X, MathF.Min(meshSize.Y, meshSize.Z));
            if (bounds.Centre.Y - thickness / 2 > Height + 0.15f) return default;
            (centre, size) = (bounds.Centre, mesh.Footprint.Size * scale);
        }
        // Skip anything larger. It is the wall of a room, which surrounds the ground rather than stands on it.
        if (MathF.Max(size.X, size.Z) > 3.5f) return default;
        return new(new(centre.X, centre.Z, size.X * .8f + .05f, size.Z * .8f + .05f), .8f);
    }

    /// <summary>
    /// Returns the shadow below the centre of a figure's bones, because a flying body moves away from the figure's own position. Its size
    /// suits figures that are one and a half units high before they are scaled.
    /// </summary>
    Blob GetBlob(SkinnedMeshRenderer figure)
    {
        var centre = Vector3.Zero;
        foreach (var bone in figure.Bones) centre += bone.Position;
        centre /= figure.Bones.Length;
        var size = MathF.Abs(figure.Obj.WorldScale.Y);
        var height = MathF.Max(0, centre.Y - Height - .40f * size);
        return new(new(centre.X, centre.Z, .55f * size, .5f * size), .62f / (1 + 3 * height));
    }

    static Vector4 FindFloorRect()
    {
        var floor = Bounds.None;
        var all = Renderer.All;
        for (var i = 0; i < all.Count; i++)
            if (all[i] is MeshRenderer { Mesh: not null } renderer && renderer.GetMaterial(0).Shader.IsFloor)
                floor = floor.With(renderer.WorldBounds);
        if (floor.IsNone) return default;
        // Add a margin, because the map's border pixels are repeated beyond its edges and must therefore be lit.
        Vector3 min = floor.Min - new Vector3(1.5f), size = floor.Max - min + new Vector3(1.5f);
        return new(min.X, min.Z, MathF.Min(size.X, 400), MathF.Min(size.Z, 400));
    }

    /// <summary>Redraws what has changed. The frame uniforms must already contain the sun.</summary>
    public void Draw()
    {
        if (Rect.Z <= 0) return;
        var gl = device.Gl;
        EnsureTextures();
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        device.Bind(ShaderProgram.GroundUnit, 0);
        gl.Viewport(0, 0, (uint)width, (uint)height);

        var conditions = (sun, Height, Rect, HashLamps());
        if (conditions != drawnConditions)
        {
            drawnConditions = conditions;
            drawnCasters.Clear();
            DrawStaticShadows(FullMap);
        }
        else if ((staticCasters.Count, HashStaticCasters()) != drawnItems) DrawStaticShadows(ToPixels(GetChangedShadowBounds()));

        shadedCells.Begin(Rect, 3 * PixelSize);
        shadedCells.Mark(staticShadedCells);
        MarkShaded(shadedCells, movingCasters, movingBlobs);
        RestoreDirtyRects();
        if (movingCasters.Count > 0) DrawMovingShadows();
    }

    PixelRect FullMap => new(0, 0, width, height);

    void RestoreDirtyRects()
    {
        var gl = device.Gl;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, staticFramebuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, mapFramebuffer);
        foreach (var (x0, y0, x1, y1) in dirtyRects)
            gl.BlitFramebuffer(x0, y0, x1, y1, x0, y0, x1, y1, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        dirtyRects.Clear();
    }

    void DrawMovingShadows()
    {
        device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, mapFramebuffer);
        device.Gl.Enable(EnableCap.ScissorTest);
        ScissorInsideBorder(FullMap);
        DrawBlobs(movingBlobs);
        DrawShadows(movingCasters);
        device.Gl.Disable(EnableCap.ScissorTest);
        if (ShadedCells == null)
            for (var i = 0; i < movingCasters.Count; i++) AddDirtyRect(ToPixels(GetShadowBounds(movingCasters[i].Renderer!.WorldBounds)));
        else
            foreach (var reach in markedBounds) AddDirtyRect(ToPixels(reach.Grow(PixelSize)));
    }

    /// <summary>Excludes the border pixels of the map from drawing, because they are repeated endlessly beyond it.</summary>
    void ScissorInsideBorder(in PixelRect part) =>
        SetScissor(new(Math.Max(part.X0, 1), Math.Max(part.Y0, 1), Math.Min(part.X1, width - 1), Math.Min(part.Y1, height - 1)));

    void SetScissor(in PixelRect part) =>
        device.Gl.Scissor(part.X0, part.Y0, (uint)Math.Max(part.X1 - part.X0, 0), (uint)Math.Max(part.Y1 - part.Y0, 0));

    /// <summary>Redraws the static shadows in a part of the map.</summary>
    void DrawStaticShadows(in PixelRect part)
    {
        drawnItems = (staticCasters.Count, HashStaticCasters());
        CollectStaticCasters(part);
        staticShadedCells.Begin(Rect, 3 * PixelSize);
        MarkShaded(staticShadedCells, staticCasters, staticBlobs);
        if (holdsLamps)
            foreach (var lamp in Lamp.All) staticShadedCells.Mark(new(lamp.Obj.Position.X, lamp.Obj.Position.Z), new(lamp.Radius));
        var gl = device.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, staticFramebuffer);
        gl.Enable(EnableCap.ScissorTest);
        SetScissor(part);
        gl.ClearColor(1, 1, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        ScissorInsideBorder(part);
        DrawBlobs(staticBlobs);
        if (holdsLamps) DrawLamps();
        DrawShadows(castersToRedraw);
        gl.Disable(EnableCap.ScissorTest);
        AddDirtyRect(part);
    }

    /// <summary>Collects the static objects that shade a part of the map, and records the positions of all static objects.</summary>
    void CollectStaticCasters(in PixelRect part)
    {
        castersToRedraw.Clear();
        for (var i = 0; i < staticCasters.Count; i++)
        {
            ref readonly var item = ref staticCasters[i];
            var shadow = GetShadowBounds(item.Renderer!.WorldBounds);
            drawnCasters[item.Renderer] = (item.Matrix, shadow);
            if (part.Overlaps(ToPixels(shadow))) castersToRedraw.Add(item, DrawList.GroupKey(item));
        }
        castersToRedraw.Sort();
    }

    /// <summary>Marks the ground that items and blobs shade. Does nothing on a GPU, where <see cref="ShadedCells"/> isn't used.</summary>
    void MarkShaded(ShadowGrid grid, DrawList items, List<Blob> blobs)
    {
        markedBounds.Clear();
        if (ShadedCells == null) return;
        var slope = new Vector2(sun.X, sun.Z) / sun.Y;
        for (var i = 0; i < items.Count; i++)
        {
            ref readonly var item = ref items[i];
            if (item.Part > 0) continue;
            var bones = item.Mesh.Skin == null ? default : ((SkinnedMeshRenderer)item.Renderer!).GetBoneRows();
            markedBounds.Add(grid.Mark(item.Mesh, item.Matrix, bones, slope, Height));
        }
        foreach (var (area, _) in blobs)
        {
            grid.Mark(new(area.X, area.Y), new(area.Z, area.W));
            markedBounds.Add(new(new(area.X - area.Z, Height, area.Y - area.W), new(area.X + area.Z, Height, area.Y + area.W)));
        }
    }

    /// <summary>Returns the ground whose shadows must be redrawn because static objects were added, removed or moved.</summary>
    Bounds GetChangedShadowBounds()
    {
        var changed = Bounds.None;
        for (var i = 0; i < staticCasters.Count; i++)
        {
            var renderer = staticCasters[i].Renderer!;
            renderer.LastStaticFrame = Time.Frame;
            if (!drawnCasters.TryGetValue(renderer, out var known)) changed = changed.With(GetShadowBounds(renderer.WorldBounds));
            else if (known.Place != staticCasters[i].Matrix)
                changed = changed.With(GetShadowBounds(renderer.WorldBounds)).With(known.Shadow);
        }
        foreach (var (renderer, known) in drawnCasters)
            if (renderer.LastStaticFrame != Time.Frame)
            {
                changed = changed.With(known.Shadow);
                drawnCasters.Remove(renderer);
            }
        return changed;
    }

    /// <summary>Returns a number that changes when a static object is added, removed or moved.</summary>
    long HashStaticCasters()
    {
        var sum = 0L;
        for (var i = 0; i < staticCasters.Count; i++)
            sum += staticCasters[i].Renderer!.GetHashCode() * 31L + staticCasters[i].Matrix.GetHashCode();
        return sum;
    }

    static float HashLamps()
    {
        var sum = 0f;
        foreach (var lamp in Lamp.All) sum += lamp.Radius + lamp.Strength * 7 + lamp.Obj.Position.X * 13 + lamp.Obj.Position.Z * 17;
        return sum;
    }

    /// <summary>Returns the pixels of the map that show the ground below a box.</summary>
    PixelRect ToPixels(in Bounds area)
    {
        if (area.IsNone) return default;
        int X(float x) => Math.Clamp((int)((x - Rect.X) / Rect.Z * width), 0, width);
        int Y(float z) => Math.Clamp((int)((z - Rect.Y) / Rect.W * height), 0, height);
        return new(X(area.Min.X), Y(area.Min.Z), Math.Min(X(area.Max.X) + 1, width), Math.Min(Y(area.Max.Z) + 1, height));
    }

    /// <summary>Records that a part of the map has changed, so that it is restored from the map of static shadows.</summary>
    void AddDirtyRect(in PixelRect rect)
    {
        // Skip an area within another one, such as a held weapon's area within its holder's.
        foreach (var other in dirtyRects)
            if (other.Contains(rect)) return;
        dirtyRects.Add(rect);
    }

    void DrawShadows(DrawList list)
    {
        device.SetBlend(BlendMode.None);
        device.Gl.ColorMask(true, false, false, false);
        batches.Prepare(list);
        foreach (var batch in batches.Batches)
        {
            // Meshes that cast shadows are closed, so the faces turned away from the sun cast the whole shadow.
            device.SetEnabled(EnableCap.CullFace, batches[batch].Mesh.Skin != null);
            device.Gl.CullFace(TriangleFace.Front);
            batches.Draw(batch, ShaderFeatures.Shadow, "model");
        }
        device.Gl.Disable(EnableCap.CullFace);
        device.Gl.CullFace(TriangleFace.Back);
        device.Gl.ColorMask(true, true, true, true);
    }

    void DrawBlobs(List<Blob> blobs)
    {
        if (blobs.Count == 0) return;
        device.Gl.ColorMask(false, true, false, false);
        device.SetBlend(BlendMode.Multiply);
        var program = device.GetProgram("blob", ShaderFeatures.None);
        program.Use();
        foreach (var (at, strength) in blobs)
        {
            device.Gl.Uniform4(program.At, at);
            device.Gl.Uniform1(program.Strength, strength);
            device.DrawQuad();
        }
        device.Gl.ColorMask(true, true, true, true);
    }

    void DrawLamps()
    {
        device.Gl.ColorMask(false, false, true, false);
        device.SetBlend(BlendMode.Add);
        var program = device.GetProgram("blob LAMP", ShaderFeatures.None);
        program.Use();
        foreach (var lamp in Lamp.All)
        {
            var at = lamp.Obj.Position;
            device.Gl.Uniform4(program.At, new Vector4(at.X, at.Z, lamp.Radius, lamp.Radius));
            device.Gl.Uniform1(program.Strength, lamp.Strength);
            device.DrawQuad();
        }
        device.Gl.ColorMask(true, true, true, true);
    }

    void EnsureTextures()
    {
        var perCell = MathF.Min(device.IsSoftware ? SoftwarePixelsPerCell : PixelsPerCell, MaxSidePixels / MathF.Max(Rect.Z, Rect.W));
        var (w, h) = ((int)(Rect.Z * perCell), (int)(Rect.W * perCell));
        var hasLamps = WorldLight.Current.Lamps > 0 && Lamp.All.Count > 0;
        if ((w, h, hasLamps) == (width, height, holdsLamps)) return;
        (width, height) = (w, h);
        holdsLamps = hasLamps;
        drawnConditions = default;
        Replace(ref staticTexture, ref staticFramebuffer);
        Replace(ref texture, ref mapFramebuffer);

        void Replace(ref uint map, ref uint framebuffer)
        {
            if (map != 0) device.DeleteTexture(map);
            if (framebuffer == 0) framebuffer = device.Gl.GenFramebuffer();
            // Without lamps two channels are enough. They take half the memory, and software rendering reads them faster.
            map = device.CreateTargetTexture(w, h, hasLamps ? InternalFormat.Rgba8 : InternalFormat.RG8);
            device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
            device.Gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0,
                TextureTarget.Texture2D, map, 0);
        }
    }
}
