using System.Numerics;
using Engine;

namespace Client;

/// <summary>The kinds of cover that can lie on a cell of the ground.</summary>
public enum GroundCoverKind { None, Oil, Ice, Water, Ashes }

/// <summary>
/// Puddles, ice and ashes on the square cells of the ground. They grow from the centre of their cell and shrink back to
/// it, and neighbouring ones of the same kind merge. Shaders give them round edges with the help of a texture that holds
/// the blurred cells, each kind in its own channel.
/// </summary>
public sealed class GroundCover
{
    const int PixelsPerCell = 6;

    /// <summary>The size of the squares that make up the mesh. Only squares in which something may be visible are drawn.</summary>
    const int PixelsPerSquare = 2;

    /// <summary>How long a cover takes to appear or disappear, in seconds.</summary>
    const float GrowSeconds = 0.35f;

    /// <summary>One shader for each kind, in the order of the texture's channels.</summary>
    static readonly string[] shaders = ["Game/Oil", "Game/Ice", "Game/Water", "Game/Ashes"];

    /// <summary>For each pixel of a cell, how much the nine cells around it contribute.</summary>
    static readonly float[] weights = ComputeWeights();

    // All sizes and arrays include a margin of one cell on each side, into which the edges of covers extend.
    readonly int width, depth;
    readonly Vector4[] targetAmounts, amounts;
    readonly bool[] changedCells;
    readonly int[,] visibleKinds;
    readonly MeshBuilder meshBuilder = new();
    bool isSettled = true;

    /// <param name="width">Cells along x.</param>
    /// <param name="depth">Cells along z.</param>
    public GroundCover(int width, int depth)
    {
        (this.width, this.depth) = (width + 2, depth + 2);
        targetAmounts = new Vector4[this.width * this.depth];
        amounts = new Vector4[targetAmounts.Length];
        changedCells = new bool[targetAmounts.Length];
        visibleKinds = new int[this.width * PixelsPerCell / PixelsPerSquare, this.depth * PixelsPerCell / PixelsPerSquare];
        Mesh = new(CreateVertices(), [], "ground cover", null, new MeshPart[shaders.Length]);
        RebuildMesh();
        CoverageMap = new(this.width * PixelsPerCell, this.depth * PixelsPerCell, "ground cover") { HoldsShaderData = true };
    }

    public Texture CoverageMap { get; }

    /// <summary>The squares on which covers are visible. Only they are drawn, so that the rest of the ground costs nothing.</summary>
    public Mesh Mesh { get; }

    /// <summary>
    /// Creates a material for each part of the mesh. The cells have size 1, and the corner of the first cell lies at the given position.
    /// </summary>
    public Material[] CreateMaterials(float x, float z) => [.. shaders.Select(shader =>
    {
        var material = new Material(shader) { MainTexture = CoverageMap };
        material.SetVector("_MapRect", new(x - 1, z - 1, width, depth));
        return material;
    })];

    /// <param name="amount">Below 1 for a cover that has begun to dry or melt.</param>
    public void SetCover(int x, int z, GroundCoverKind kind, float amount = 1)
    {
        ref var target = ref targetAmounts[(z + 1) * width + x + 1];
        var newAmounts = GetChannel(kind) * amount;
        if (target == newAmounts) return;
        target = newAmounts;
        isSettled = false;
    }

    /// <summary>Lets the covers grow and shrink.</summary>
    public void Step(float seconds)
    {
        if (isSettled) return;
        isSettled = true;
        var step = seconds / GrowSeconds;
        for (var i = 0; i < targetAmounts.Length; i++)
        {
            var amount = amounts[i];
            changedCells[i] = amount != targetAmounts[i];
            if (!changedCells[i]) continue;
            amounts[i] = Vector4.Clamp(targetAmounts[i], amount - new Vector4(step), amount + new Vector4(step));
            isSettled &= amounts[i] == targetAmounts[i];
        }
        PaintCoverage();
        if (UpdateSquares()) RebuildMesh();
    }

    static Vector4 GetChannel(GroundCoverKind cover) => cover switch
    {
        GroundCoverKind.Oil => Vector4.UnitX,
        GroundCoverKind.Ice => Vector4.UnitY,
        GroundCoverKind.Water => Vector4.UnitZ,
        GroundCoverKind.Ashes => Vector4.UnitW,
        _ => default,
    };

    void PaintCoverage()
    {
        var pixels = CoverageMap.Pixels;
        for (var z = 0; z < depth; z++)
            for (var x = 0; x < width; x++)
            {
                if (!IsNearChange(x, z)) continue;
                for (var pixel = 0; pixel < PixelsPerCell * PixelsPerCell; pixel++)
                {
                    var (row, column) = (z * PixelsPerCell + pixel / PixelsPerCell, x * PixelsPerCell + pixel % PixelsPerCell);
                    var channels = Vector4.Min(GetAmounts(x, z, pixel), Vector4.One) * 255;
                    pixels[row * CoverageMap.Width + column] = new((byte)channels.X, (byte)channels.Y, (byte)channels.Z, (byte)channels.W);
                }
            }
        CoverageMap.Apply();
    }

    /// <summary>Returns the amounts at a pixel of a cell: the weighted sum of the cells around it.</summary>
    Vector4 GetAmounts(int x, int z, int pixel)
    {
        var sum = Vector4.Zero;
        var weight = pixel * 9;
        for (var j = z - 1; j <= z + 1; j++)
            for (var i = x - 1; i <= x + 1; i++, weight++)
                if (i >= 0 && j >= 0 && i < width && j < depth) sum += amounts[j * width + i] * weights[weight];
        return sum;
    }

    /// <summary>Finds the kinds that are visible in each square, and returns whether any have changed.</summary>
    bool UpdateSquares()
    {
        var hasChanged = false;
        for (var z = 0; z < visibleKinds.GetLength(1); z++)
            for (var x = 0; x < visibleKinds.GetLength(0); x++)
            {
                var kinds = GetVisibleKinds(x, z);
                hasChanged |= visibleKinds[x, z] != kinds;
                visibleKinds[x, z] = kinds;
            }
        return hasChanged;
    }

    /// <summary>Returns the kinds that are visible in a square, one bit for each.</summary>
    int GetVisibleKinds(int x, int z)
    {
        // Covers can be visible up to two pixels away, because the shaders interpolate between pixels and shift the texture slightly to
        // make edges wavy. Ashes are visible even in small amounts.
        const int Margin = 2, MinAmount = 127, MinAshes = 50;
        var (left, right) = (Math.Max(x * PixelsPerSquare - Margin, 0), Math.Min((x + 1) * PixelsPerSquare + Margin, CoverageMap.Width));
        var (low, high) = (Math.Max(z * PixelsPerSquare - Margin, 0), Math.Min((z + 1) * PixelsPerSquare + Margin, CoverageMap.Height));
        var kinds = 0;
        for (var row = low; row < high; row++)
            foreach (var pixel in CoverageMap.Pixels.Slice(row * CoverageMap.Width + left, right - left))
            {
                if (pixel.R >= MinAmount) kinds |= 1;
                if (pixel.G >= MinAmount) kinds |= 2;
                if (pixel.B >= MinAmount) kinds |= 4;
                if (pixel.A >= MinAshes) kinds |= 8;
            }
        return kinds;
    }

    /// <summary>Creates the vertices of all squares. They never change, only the triangles between them do.</summary>
    MeshVertex[] CreateVertices()
    {
        const float Side = (float)PixelsPerSquare / PixelsPerCell;
        var vertices = new MeshVertex[(visibleKinds.GetLength(0) + 1) * (visibleKinds.GetLength(1) + 1)];
        for (var i = 0; i < vertices.Length; i++)
        {
            var (row, column) = Math.DivRem(i, visibleKinds.GetLength(0) + 1);
            vertices[i] = MeshBuilder.CreateGroundVertex(column * Side - 1, 0, row * Side - 1);
        }
        return vertices;
    }

    void RebuildMesh()
    {
        var row = visibleKinds.GetLength(0) + 1;
        meshBuilder.Indices.Clear();
        for (var kind = 0; kind < shaders.Length; kind++)
        {
            var start = meshBuilder.Indices.Count;
            // Add an invisible triangle, so that the shader is compiled before the first cover appears.
            meshBuilder.AddTriangle(0, 0, 0);
            for (var z = 0; z < visibleKinds.GetLength(1); z++)
                for (var x = 0; x < row - 1; x++)
                {
                    var vertex = z * row + x;
                    if ((visibleKinds[x, z] >> kind & 1) != 0) meshBuilder.AddQuad(vertex, vertex + row, vertex + row + 1, vertex + 1);
                }
            Mesh.Parts[kind] = new(start, meshBuilder.Indices.Count - start, shaders[kind]);
        }
        // Allocate only if there are more triangles than ever before.
        if (Mesh.Indices.Length < meshBuilder.Indices.Count) Mesh.Indices = new int[meshBuilder.Indices.Capacity];
        meshBuilder.Indices.CopyTo(Mesh.Indices);
        Mesh.ApplyTriangles();
    }

    bool IsNearChange(int x, int z)
    {
        for (var j = Math.Max(z - 1, 0); j <= Math.Min(z + 1, depth - 1); j++)
            for (var i = Math.Max(x - 1, 0); i <= Math.Min(x + 1, width - 1); i++)
                if (changedCells[j * width + i]) return true;
        return false;
    }

    static float[] ComputeWeights()
    {
        var weights = new float[PixelsPerCell * PixelsPerCell * 9];
        for (var pixel = 0; pixel < PixelsPerCell * PixelsPerCell; pixel++)
        {
            float x = (pixel % PixelsPerCell + .5f) / PixelsPerCell, z = (pixel / PixelsPerCell + .5f) / PixelsPerCell;
            var cellWeights = weights.AsSpan(pixel * 9, 9);
            var sum = 0f;
            for (var i = 0; i < 9; i++)
            {
                float dx = i % 3 - .5f - x, dz = i / 3 - .5f - z;
                cellWeights[i] = MathF.Exp(-(dx * dx + dz * dz) * 2.6f);
                sum += cellWeights[i];
            }
            // Make the sum a little more than 1. Otherwise a single covered cell would look too small.
            foreach (ref var weight in cellWeights) weight *= 1.15f / sum;
        }
        return weights;
    }
}
