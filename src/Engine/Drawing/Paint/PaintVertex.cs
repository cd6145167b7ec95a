using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A corner of something painted. Colours have their alpha multiplied in.</summary>
[StructLayout(LayoutKind.Sequential)]
struct PaintVertex
{
    public Vector3 Position;
    public Vector2 Uv;
    public uint Colour;

    /// <summary>For letters: the distance value at which the letter ends; smaller ones draw it fatter.</summary>
    public float Edge;
}

/// <summary>What must be alike for two things to be drawn in one go.</summary>
readonly record struct PaintKey(ISurface Surface, Material? Material, int Mask);

/// <summary>A run of indices that is drawn in one go.</summary>
readonly record struct PaintBatch(PaintKey Key, int FirstIndex, int IndexCount);

/// <summary>A sprite through whose shape other things are seen.</summary>
/// <param name="FromCanvas">From the canvas to the sprite's rectangle, 0 to 1 each way.</param>
readonly record struct PaintMask(Sprite Sprite, Rect At, Matrix4x4 FromCanvas);
