using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A vertex of a painted shape. Colours have premultiplied alpha.</summary>
[StructLayout(LayoutKind.Sequential)]
struct PaintVertex
{
    public Vector3 Position;
    public Vector2 Uv;
    public uint Colour;

    /// <summary>For text: the distance value at the edge of the glyph. Lower values make the glyph bolder.</summary>
    public float Edge;
}

/// <summary>The properties that shapes must have in common to be drawn with one call.</summary>
readonly record struct PaintKey(ISurface Surface, Material? Material, int Mask);

/// <summary>A range of indices that is drawn with one call.</summary>
readonly record struct PaintBatch(PaintKey Key, int FirstIndex, int IndexCount);

/// <summary>A mask in the shape of a sprite. It hides everything outside the sprite.</summary>
/// <param name="FromCanvas">The transformation from the canvas to the space of <paramref name="At"/>.</param>
readonly record struct PaintMask(Sprite Sprite, Rect At, Matrix4x4 FromCanvas);
