using System.Numerics;

namespace Engine;

/// <summary>A part of a mesh to be drawn, with its material and matrix.</summary>
struct DrawItem
{
    public MeshRenderer? Renderer;
    public Mesh Mesh;
    public int Part;
    public Material Material;
    public Matrix4x4 Matrix;
    public Vector4 Tint;

    public readonly bool HasOutline => Renderer is { Outline: true } || Material.Shader.HasOutline;
}

/// <summary>Items to be drawn, sorted by a numeric key. The arrays are reused from frame to frame.</summary>
sealed class DrawList
{
    DrawItem[] items = new DrawItem[64];
    ulong[] keys = new ulong[64];
    int[] order = new int[64];

    public int Count { get; private set; }

    public ref readonly DrawItem this[int i] => ref items[order[i]];

    public void Clear()
    {
        Array.Clear(items, 0, Count);
        Count = 0;
    }

    public void Add(in DrawItem item, ulong key)
    {
        if (Count == items.Length)
        {
            Array.Resize(ref items, Count * 2);
            Array.Resize(ref keys, Count * 2);
            Array.Resize(ref order, Count * 2);
        }
        items[Count] = item;
        keys[Count] = key;
        order[Count] = Count;
        Count++;
    }

    public void Sort() => Array.Sort(keys, order, 0, Count);

    /// <summary>Returns a sort key that groups items that can share a draw call.</summary>
    public static ulong GroupKey(in DrawItem item) =>
        (item.HasOutline ? 1UL << 63 : 0)
        | (ulong)(uint)item.Material.Shader.Order << 48
        | (ulong)(ushort)item.Material.Id << 32
        | (ulong)(uint)item.Mesh.Id << 8
        | (byte)item.Part;

    /// <summary>Returns a sort key for ascending sorting order and, within one order, from far to near.</summary>
    public static ulong BackToFrontKey(int sortingOrder, float distance) =>
        (ulong)(uint)(sortingOrder ^ int.MinValue) << 32 | (uint.MaxValue - BitConverter.SingleToUInt32Bits(MathF.Max(distance, 0)));
}
