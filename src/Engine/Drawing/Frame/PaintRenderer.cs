/*
 * Turns a painter's finished geometry into OpenGL draw calls. The constructor creates one vertex
 * array and two buffers, which Draw reuses by streaming new contents into the buffers. Draw sets
 * the blending and culling that the batches share, then goes through them in the order given and
 * selects the program variant that fits each one's surface and mask.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The OpenGL renderer for the shapes that a painter has collected.</summary>
sealed class PaintRenderer
{
    readonly GraphicsDevice device;
    readonly uint vertexArray, vertexBuffer, indexBuffer;

    public PaintRenderer(GraphicsDevice device)
    {
        this.device = device;
        var gl = device.Gl;
        vertexArray = gl.GenVertexArray();
        (vertexBuffer, indexBuffer) = (gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(vertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indexBuffer);
        device.SetVertexAttribute<PaintVertex>(0, 3, 0);
        device.SetVertexAttribute<PaintVertex>(1, 2, 12);
        // Four single bytes instead of floats, so this attribute ends at 20 + 4 = 24, where the
        // next one starts.
        device.SetVertexAttribute<PaintVertex>(2, 4, 20, bytes: true);
        device.SetVertexAttribute<PaintVertex>(3, 1, 24);
    }

    /// <param name="toClipSpace">The transformation from the painter's space to clip space.</param>
    public unsafe void Draw(Painter painter, Matrix4x4 toClipSpace)
    {
        var (vertices, indices, batches) = painter.Finish();
        if (indices.Length == 0) return;
        var gl = device.Gl;
        gl.BindVertexArray(vertexArray);
        // Unlike the index buffer, this binding isn't part of the vertex array, so it must be set
        // again before the upload.
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
        gl.BufferData(BufferTargetARB.ArrayBuffer, vertices.Span, BufferUsageARB.StreamDraw);
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, indices.Span, BufferUsageARB.StreamDraw);
        device.SetBlend(BlendMode.Alpha);
        gl.Disable(EnableCap.CullFace);
        foreach (var batch in batches)
        {
            var key = batch.Key;
            var features = (key.Surface is GlyphAtlas ? ShaderFeatures.Letters : 0) | (key.Mask > 0 ? ShaderFeatures.Masked : 0);
            if (key.Surface == Texture.Blank) features |= ShaderFeatures.Blank;
            var shader = key.Material?.Shader is { Stage: DrawStage.Flat } custom ? custom : Shaders.Flat;
            var program = device.GetProgram(shader.Program, features);
            program.Use();
            // Uniforms go to the program in use, so this must follow Use. The matrix is sent
            // without transposing: its rows become the columns that OpenGL expects.
            gl.UniformMatrix4(program.Canvas, 1, false, (float*)&toClipSpace);
            device.Bind(ShaderProgram.SurfaceUnit, key.Surface);
            program.Set(key.Material, device);
            if (key.Mask > 0) SetMask(program, painter.GetMask(key));
            device.DrawIndexed(batch.FirstIndex, batch.IndexCount);
        }
    }

    /// <summary>
    /// Must run after the program is in use and before the batch is drawn. The key's mask must be
    /// above 0, as 0 means none.
    /// </summary>
    unsafe void SetMask(ShaderProgram program, in PaintMask mask)
    {
        var gl = device.Gl;
        var sprite = mask.Sprite;
        var (part, size) = (sprite.Part, sprite.Size);
        // A local copy, because the address of a value behind an in parameter can't be taken
        // without pinning it.
        var fromCanvas = mask.FromCanvas;
        var at = mask.At.Grow(sprite.Overhang);
        // For a plain sprite, all widths are 0, so it stretches as a whole.
        var widths = sprite.Slices;
        // These are the edge widths as drawn, scaled for the grown rectangle; the texture
        // fractions below keep using the unscaled ones.
        var slices = widths * widths.ScaleToFit(at);
        gl.UniformMatrix4(program.ToMask, 1, false, (float*)&fromCanvas);
        gl.Uniform4(program.MaskRect, new Vector4(at.X, at.Y, at.Width, at.Height));
        gl.Uniform4(program.MaskSlices, new Vector4(slices.Left, slices.Top, slices.Right, slices.Bottom));
        gl.Uniform4(program.MaskUvSlices,
            new Vector4(widths.Left / size.X, widths.Top / size.Y, widths.Right / size.X, widths.Bottom / size.Y));
        gl.Uniform4(program.MaskPart, new Vector4(part.X, part.Y, part.Width, part.Height));
        device.Bind(ShaderProgram.MaskUnit, sprite.Texture);
    }
}
