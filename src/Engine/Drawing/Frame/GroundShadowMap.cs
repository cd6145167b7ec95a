using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// The floor seen from above: where the sun reaches it, where something stands close above it, where lamps light it. Shadows
/// are the things themselves, flattened along the sun, which is exact because the floor is flat. What stands still is drawn into
/// it once; each frame only restores the patches round moving things and draws their shadows.
/// </summary>
sealed class GroundShadowMap(GraphicsDevice device)
{
    /// <summary>Where the processor draws, windows are small and dots dear.</summary>
    const int PixelsPerCell = 64, SoftwarePixelsPerCell = 48, MaxSidePixels = 2048;

    /// <summary>How many frames a thing must rest before its shadow is drawn for good.</summary>
    const int FramesUntilStatic = 20;

    /// <summary>A soft shade.</summary>
    /// <param name="At">x and z of its middle, and how far it reaches along them.</param>
    readonly record struct Blob(Vector4 At, float Strength);

    /// <summary>A part of the map, in dots.</summary>
    readonly record struct PixelRect(int X0, int Y0, int X1, int Y1)
    {
        public bool Overlaps(in PixelRect other) => X1 >= other.X0 && Y1 >= other.Y0 && X0 <= other.X1 && Y0 <= other.Y1;
        public bool Contains(in PixelRect other) => X0 <= other.X0 && Y0 <= other.Y0 && X1 >= other.X1 && Y1 >= other.Y1;
    }

    readonly DrawList still = new(), moving = new(), toRedraw = new();
    readonly MeshBatches batches = new(device);
    readonly List<Blob> stillBlobs = [], movingBlobs = [];

    /// <summary>What has changed on the map since it was last copied from what stands still.</summary>
    readonly List<PixelRect> dirtyRects = [];

    /// <summary>How far each of the shadows reaches that were marked last.</summary>
    readonly List<Bounds> markedBounds = [];

    /// <summary>What is drawn for good: where it stood, and what ground it shades.</summary>
    readonly Dictionary<MeshRenderer, (Matrix4x4 Place, Bounds Shade)> drawnCasters = [];

    readonly ShadowGrid stillShaded = new(), shaded = new();

    uint stillTexture, texture, stillTarget, target;
    int width, height;
    bool holdsLamps;
    (Vector3 Sun, float Height, Vector4 Rect, float Lamps) drawnConditions;
    (int Count, long Places) drawnItems;
    Vector3 sun;
    IReadOnlyList<CameraView> views = [];

    /// <summary>The part of the world that the map shows: x, z, width, depth; no width without any floor.</summary>
    public Vector4 Rect { get; private set; }

    /// <summary>The height of the floor: the value "_PlaneY" that holds for all materials.</summary>
    public float Height { get; private set; }

    public float PixelSize => width == 0 ? 0 : Rect.Z / width;
    public uint Texture => texture;

    /// <summary>Where shadows lie in this frame; none for a graphics card, which has no use for it.</summary>
    public ShadowGrid? Shaded => device.IsSoftware && Rect.Z > 0 ? shaded : null;

    /// <summary>Finds out what casts shadows where.</summary>
    /// <param name="sun">Towards the sun.</param>
    /// <param name="views">What is drawn in this frame: moving things that shade nothing there are left out.</param>
    public void CollectCasters(Vector3 sun, IReadOnlyList<CameraView> views)
    {
        (this.sun, this.views) = (sun, views);
        Rect = FloorRect();
        Height = GlobalShaderValues.GetFloat("_PlaneY");
        still.Clear();
        moving.Clear();
        stillBlobs.Clear();
        movingBlobs.Clear();
        if (Rect.Z <= 0) return;
        var all = Renderer.Live;
        for (var i = 0; i < all.Count; i++)
            if (all[i] is MeshRenderer { CastsShadow: true, Mesh: { } mesh } renderer) Add(renderer, mesh);
        still.Sort();
        moving.Sort();
    }

    void Add(MeshRenderer renderer, Mesh mesh)
    {
        if (!renderer.MaterialOf(0).HasShadow) return;
        var bounds = renderer.WorldBounds;
        if (IsOffMap(bounds)) return;
        var place = renderer.Obj.Matrix;
        CountStillFrames(renderer, place);
        var stands = renderer.StillFrames >= FramesUntilStatic && mesh.Skin == null && mesh.Version == 0;
        if (!stands && !IsVisible(ShadowBounds(bounds))) return;
        var shade = stands ? mesh : mesh.ShadowMesh;
        for (var part = 0; part < shade.Parts.Length; part++)
        {
            var item = new DrawItem { Renderer = renderer, Mesh = shade, Part = part, Material = Material.Default, Place = place };
            (stands ? still : moving).Add(item, DrawList.GroupKey(item));
        }
        var blob = BlobOf(renderer, mesh, place, bounds);
        if (blob.Strength > 0) (stands ? stillBlobs : movingBlobs).Add(blob);
    }

    bool IsOffMap(in Bounds bounds)
    {
        if (bounds.Max.Y < Height - 0.5f) return true;
        if (bounds.Max.X < Rect.X || bounds.Min.X > Rect.X + Rect.Z) return true;
        return bounds.Max.Z < Rect.Y || bounds.Min.Z > Rect.Y + Rect.W;
    }

    /// <summary>Counts the frames since a thing has moved.</summary>
    static void CountStillFrames(MeshRenderer renderer, in Matrix4x4 place)
    {
        if (place == renderer.LastMatrix)
        {
            if (renderer.StillFrames < FramesUntilStatic) renderer.StillFrames++;
            return;
        }
        // One that is new counts as standing still, or nothing would have a shadow at first.
        renderer.StillFrames = renderer.LastMatrix == default ? FramesUntilStatic : 0;
        renderer.LastMatrix = place;
    }

    bool IsVisible(in Bounds bounds)
    {
        for (var i = 0; i < views.Count; i++)
            if (views[i].Sees(bounds)) return true;
        return false;
    }

    /// <summary>A thing with the ground that it may darken.</summary>
    Bounds ShadowBounds(in Bounds bounds)
    {
        var way = new Vector3(-sun.X, 0, -sun.Z) * (MathF.Max(bounds.Max.Y - Height, 0) / sun.Y);
        return bounds.With(bounds.Min + way).With(bounds.Max + way).Grow(0.6f);
    }

    /// <summary>The soft shade where a thing touches the ground, or the body of a toy comes near it.</summary>
    Blob BlobOf(MeshRenderer renderer, Mesh mesh, in Matrix4x4 place, in Bounds bounds)
    {
        if (renderer is SkinnedMeshRenderer { Bones.Length: > 0 } toy) return BlobOf(toy);
        if (bounds.Min.Y > Height + 0.15f || mesh.Footprint.IsNone) return default;
        var foot = mesh.Footprint.Transform(place);
        var (middle, size) = (foot.Centre, foot.Size);
        var up = new Vector3(place.M21, place.M22, place.M23);
        if (up.Y < .99f * up.Length())
        {
            // What rolls or lies touches the ground with another side, under its middle; what is only held low doesn't touch it.
            var (scale, whole) = (up.Length(), mesh.Bounds.Size);
            var thickness = scale * MathF.Min(whole.X, MathF.Min(whole.Y, whole.Z));
            if (bounds.Centre.Y - thickness / 2 > Height + 0.15f) return default;
            (middle, size) = (bounds.Centre, mesh.Footprint.Size * scale);
        }
        // The walls of a room surround the ground rather than stand on it.
        if (MathF.Max(size.X, size.Z) > 3.5f) return default;
        return new(new(middle.X, middle.Z, size.X * .8f + .05f, size.Z * .8f + .05f), .8f);
    }

    /// <summary>Lies under the middle of the body: one that flies leaves its origin.</summary>
    Blob BlobOf(SkinnedMeshRenderer toy)
    {
        var middle = Vector3.Zero;
        foreach (var bone in toy.Bones) middle += bone.Position;
        middle /= toy.Bones.Length;
        var size = MathF.Abs(toy.Obj.WorldScale.Y);
        var above = MathF.Max(0, middle.Y - Height - .40f * size);
        return new(new(middle.X, middle.Z, .55f * size, .5f * size), .62f / (1 + 3 * above));
    }

    static Vector4 FloorRect()
    {
        var floor = Bounds.None;
        var all = Renderer.Live;
        for (var i = 0; i < all.Count; i++)
            if (all[i] is MeshRenderer { Mesh: not null } renderer && renderer.MaterialOf(0).Shader.IsFloor)
                floor = floor.With(renderer.WorldBounds);
        if (floor.IsNone) return default;
        // Beyond the edge the outermost dots go on: they must be lit.
        Vector3 min = floor.Min - new Vector3(1.5f), size = floor.Max - min + new Vector3(1.5f);
        return new(min.X, min.Z, MathF.Min(size.X, 400), MathF.Min(size.Z, 400));
    }

    /// <summary>Draws what has changed. The frame's values hold the sun already.</summary>
    public void Draw()
    {
        if (Rect.Z <= 0) return;
        var gl = device.Gl;
        EnsureTextures();
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        device.Bind(ShaderProgram.GroundUnit, 0);
        gl.Viewport(0, 0, (uint)width, (uint)height);

        var wanted = (sun, Height, Rect, HashLamps());
        if (wanted != drawnConditions)
        {
            drawnConditions = wanted;
            drawnCasters.Clear();
            DrawStill(FullMap);
        }
        else if ((still.Count, HashStaticItems()) != drawnItems) DrawStill(ToPixels(ChangedShadowBounds()));

        shaded.Begin(Rect, 3 * PixelSize);
        shaded.Mark(stillShaded);
        MarkShaded(shaded, moving, movingBlobs);
        RestoreDirtyRects();
        if (moving.Count > 0) DrawMoving();
    }

    PixelRect FullMap => new(0, 0, width, height);

    void RestoreDirtyRects()
    {
        var gl = device.Gl;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, stillTarget);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, target);
        foreach (var (x0, y0, x1, y1) in dirtyRects)
            gl.BlitFramebuffer(x0, y0, x1, y1, x0, y0, x1, y1, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        dirtyRects.Clear();
    }

    void DrawMoving()
    {
        device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        device.Gl.Enable(EnableCap.ScissorTest);
        ScissorInsideBorder(FullMap);
        DrawBlobs(movingBlobs);
        DrawShadows(moving);
        device.Gl.Disable(EnableCap.ScissorTest);
        if (Shaded == null)
            for (var i = 0; i < moving.Count; i++) AddDirtyRect(ToPixels(ShadowBounds(moving[i].Renderer!.WorldBounds)));
        else
            foreach (var reach in markedBounds) AddDirtyRect(ToPixels(reach.Grow(PixelSize)));
    }

    /// <summary>Keeps shade from a part's dots at the edge of the map: they go on for ever.</summary>
    void ScissorInsideBorder(in PixelRect part) =>
        SetScissor(new(Math.Max(part.X0, 1), Math.Max(part.Y0, 1), Math.Min(part.X1, width - 1), Math.Min(part.Y1, height - 1)));

    void SetScissor(in PixelRect part) =>
        device.Gl.Scissor(part.X0, part.Y0, (uint)Math.Max(part.X1 - part.X0, 0), (uint)Math.Max(part.Y1 - part.Y0, 0));

    /// <summary>Draws what stands still on a part of the map.</summary>
    void DrawStill(in PixelRect part)
    {
        drawnItems = (still.Count, HashStaticItems());
        CollectStaticCasters(part);
        stillShaded.Begin(Rect, 3 * PixelSize);
        MarkShaded(stillShaded, still, stillBlobs);
        if (holdsLamps)
            foreach (var lamp in Lamp.Live) stillShaded.Mark(new(lamp.Obj.Position.X, lamp.Obj.Position.Z), new(lamp.Radius));
        var gl = device.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, stillTarget);
        gl.Enable(EnableCap.ScissorTest);
        SetScissor(part);
        gl.ClearColor(1, 1, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        ScissorInsideBorder(part);
        DrawBlobs(stillBlobs);
        if (holdsLamps) DrawLamps();
        DrawShadows(toRedraw);
        gl.Disable(EnableCap.ScissorTest);
        AddDirtyRect(part);
    }

    /// <summary>Puts together what shades a part of the map, and remembers where all that stands still is.</summary>
    void CollectStaticCasters(in PixelRect part)
    {
        toRedraw.Clear();
        for (var i = 0; i < still.Count; i++)
        {
            ref readonly var item = ref still[i];
            var shade = ShadowBounds(item.Renderer!.WorldBounds);
            drawnCasters[item.Renderer] = (item.Place, shade);
            if (part.Overlaps(ToPixels(shade))) toRedraw.Add(item, DrawList.GroupKey(item));
        }
        toRedraw.Sort();
    }

    /// <summary>Marks where things and blobs shade the ground, as long as somebody asks for it.</summary>
    void MarkShaded(ShadowGrid squares, DrawList things, List<Blob> blobs)
    {
        markedBounds.Clear();
        if (Shaded == null) return;
        var slope = new Vector2(sun.X, sun.Z) / sun.Y;
        for (var i = 0; i < things.Count; i++)
        {
            ref readonly var thing = ref things[i];
            if (thing.Part > 0) continue;
            var bones = thing.Mesh.Skin == null ? default : ((SkinnedMeshRenderer)thing.Renderer!).BoneRows();
            markedBounds.Add(squares.Mark(thing.Mesh, thing.Place, bones, slope, Height));
        }
        foreach (var (at, _) in blobs)
        {
            squares.Mark(new(at.X, at.Y), new(at.Z, at.W));
            markedBounds.Add(new(new(at.X - at.Z, Height, at.Y - at.W), new(at.X + at.Z, Height, at.Y + at.W)));
        }
    }

    /// <summary>The ground under what still things have come, gone or moved.</summary>
    Bounds ChangedShadowBounds()
    {
        var changed = Bounds.None;
        for (var i = 0; i < still.Count; i++)
        {
            var renderer = still[i].Renderer!;
            renderer.LastStaticFrame = Time.Frame;
            if (!drawnCasters.TryGetValue(renderer, out var known)) changed = changed.With(ShadowBounds(renderer.WorldBounds));
            else if (known.Place != still[i].Place) changed = changed.With(ShadowBounds(renderer.WorldBounds)).With(known.Shade);
        }
        foreach (var (renderer, known) in drawnCasters)
            if (renderer.LastStaticFrame != Time.Frame)
            {
                changed = changed.With(known.Shade);
                drawnCasters.Remove(renderer);
            }
        return changed;
    }

    /// <summary>A number that changes when anything still comes, goes or has moved.</summary>
    long HashStaticItems()
    {
        var sum = 0L;
        for (var i = 0; i < still.Count; i++) sum += still[i].Renderer!.GetHashCode() * 31L + still[i].Place.GetHashCode();
        return sum;
    }

    static float HashLamps()
    {
        var sum = 0f;
        foreach (var lamp in Lamp.Live) sum += lamp.Radius + lamp.Strength * 7 + lamp.Obj.Position.X * 13 + lamp.Obj.Position.Z * 17;
        return sum;
    }

    /// <summary>The dots of the map that show the ground below a box.</summary>
    PixelRect ToPixels(in Bounds area)
    {
        if (area.IsNone) return default;
        int X(float x) => Math.Clamp((int)((x - Rect.X) / Rect.Z * width), 0, width);
        int Y(float z) => Math.Clamp((int)((z - Rect.Y) / Rect.W * height), 0, height);
        return new(X(area.Min.X), Y(area.Min.Z), Math.Min(X(area.Max.X) + 1, width), Math.Min(Y(area.Max.Z) + 1, height));
    }

    /// <summary>Remembers a part of the map that has changed, so that it is copied from what stands still.</summary>
    void AddDirtyRect(in PixelRect patch)
    {
        // A hand's weapon lies within its holder's patch.
        foreach (var other in dirtyRects)
            if (other.Contains(patch)) return;
        dirtyRects.Add(patch);
    }

    void DrawShadows(DrawList list)
    {
        device.SetBlend(BlendMode.None);
        device.Gl.ColorMask(true, false, false, false);
        batches.Prepare(list);
        foreach (var run in batches.Batches)
        {
            // Toys are closed all round: the side that the sun doesn't reach shades all that they shade.
            device.Switch(EnableCap.CullFace, batches[run].Mesh.Skin != null);
            device.Gl.CullFace(TriangleFace.Front);
            batches.Draw(run, ShaderFeatures.Shadow, "toy");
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
        foreach (var lamp in Lamp.Live)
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
        var hasLamps = WorldLight.Current.Lamps > 0 && Lamp.Live.Count > 0;
        if ((w, h, hasLamps) == (width, height, holdsLamps)) return;
        (width, height) = (w, h);
        holdsLamps = hasLamps;
        drawnConditions = default;
        Replace(ref stillTexture, ref stillTarget);
        Replace(ref texture, ref target);

        void Replace(ref uint picture, ref uint frame)
        {
            if (picture != 0) device.DeleteTexture(picture);
            if (frame == 0) frame = device.Gl.GenFramebuffer();
            // By day half the room is enough, and the processor reads it faster.
            picture = device.CreateTargetTexture(w, h, hasLamps ? InternalFormat.Rgba8 : InternalFormat.RG8);
            device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
            device.Gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0,
                TextureTarget.Texture2D, picture, 0);
        }
    }
}
