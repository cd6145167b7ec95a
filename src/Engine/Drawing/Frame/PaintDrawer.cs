/*
 * Uploads a painter's vertices and indices to the GPU and draws them batch by batch. The
 * constructor records the vertex layout once in a vertex array; Draw replaces the contents of both
 * buffers on each call, then picks a program and surface for each batch. If the batch has a mask,
 * SetMask passes it on as uniforms of the program that Draw has just put in use.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Draws what a painter has collected.</summary>
sealed class PaintDrawer
{
    readonly GraphicsDevice device;
    readonly uint array, corners, indices;

    public PaintDrawer(GraphicsDevice device)
    {
        this.device = device;
        var gl = device.Gl;
        array = gl.GenVertexArray();
        (corners, indices) = (gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, corners);
        // The vertex array remembers this binding, so it has to be bound first. Draw then gets the
        // index buffer back by binding the array alone.
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        device.Attribute<PaintVertex>(0, 3, 0);
        device.Attribute<PaintVertex>(1, 2, 12);
        device.Attribute<PaintVertex>(2, 4, 20, bytes: true);
        device.Attribute<PaintVertex>(3, 1, 24);
    }

    /// <param name="canvas">From the painter's space to the picture.</param>
    public unsafe void Draw(Painter painter, Matrix4x4 canvas)
    {
        var (vertices, order, batches) = painter.Finish();
        if (order.Length == 0) return;
        var gl = device.Gl;
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, corners);
        gl.BufferData(BufferTargetARB.ArrayBuffer, vertices.Span, BufferUsageARB.StreamDraw);
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, order.Span, BufferUsageARB.StreamDraw);
        device.SetBlend(DrawBlend.Alpha);
        gl.Disable(EnableCap.CullFace);
        foreach (var batch in batches)
        {
            var key = batch.Key;
            var use = (key.Surface is GlyphPage ? ProgramUse.Letters : 0) | (key.Mask > 0 ? ProgramUse.Masked : 0);
            if (key.Surface == Texture.Blank) use |= ProgramUse.Blank;
            // A material's own shader counts only if it is for the flat stage; otherwise, or
            // without a material, the standard flat shader draws the batch.
            var shader = key.Material?.Shader is { Stage: DrawStage.Flat } own ? own : Shaders.Flat;
            var program = device.Program(shader.Program, use);
            program.Use();
            gl.UniformMatrix4(program.Canvas, 1, false, (float*)&canvas);
            device.Bind(GpuProgram.SurfaceUnit, key.Surface);
            program.Set(key.Material, device);
            if (key.Mask > 0) SetMask(program, painter.MaskOf(key));
            device.DrawIndices(batch.FirstIndex, batch.IndexCount);
        }
    }

    unsafe void SetMask(GpuProgram program, in PaintMask mask)
    {
        var gl = device.Gl;
        var sprite = mask.Sprite;
        var (part, size) = (sprite.Part, sprite.Size);
        var back = mask.FromCanvas;
        var at = mask.At.Grow(sprite.Overhang);
        // A plain sprite stretches as a whole: its edges have no width of their own.
        var natural = sprite.Slices;
        var slices = natural * natural.ShrinkFor(at);
        gl.UniformMatrix4(program.ToMask, 1, false, (float*)&back);
        gl.Uniform4(program.MaskRect, new Vector4(at.X, at.Y, at.Width, at.Height));
        gl.Uniform4(program.MaskSlices, new Vector4(slices.Left, slices.Top, slices.Right, slices.Bottom));
        // Fractions of the sprite, taken from the unscaled widths: a left edge of 16 in a sprite
        // 64 wide gives 0.25, however narrow that edge is drawn. Only the widths in MaskSlices
        // follow the drawn size.
        gl.Uniform4(program.MaskUvSlices,
            new Vector4(natural.Left / size.X, natural.Top / size.Y, natural.Right / size.X, natural.Bottom / size.Y));
        gl.Uniform4(program.MaskPart, new Vector4(part.X, part.Y, part.Width, part.Height));
        device.Bind(GpuProgram.MaskUnit, sprite.Texture);
    }
}
