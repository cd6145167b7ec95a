using System.Numerics;

namespace Engine;

/// <summary>What can lie on a cell of the ground.</summary>
public enum GroundCoverKind { None, Oil, Ice, Water, Ashes }

/// <summary>
/// Puddles, ice and ashes on the square cells of the ground. They grow from the middle of their cell and shrink to it again, and
/// those of one kind flow together. Shaders draw them with round edges by a picture in which each kind has a part of its own: the
/// cells, blurred.
/// </summary>
public sealed class GroundCover
{
    const int PixelsPerCell = 6;

    /// <summary>The side of the squares that are drawn, where something may be seen.</summary>
    const int PixelsPerSquare = 2;

    /// <summary>Seconds until a cell is covered or bare.</summary>
    const float Time = 0.35f;

    /// <summary>They draw a kind each, in the order of the picture's parts.</summary>
    static readonly string[] shaders = ["Game/Oil", "Game/Ice", "Game/Water", "Game/Ashes"];

    /// <summary>By how much the cells round a dot count, for each dot of a cell.</summary>
    static readonly float[] weights = Weights();

    readonly int width, depth;

    // With a margin of one cell all round, into which edges reach.
    readonly Vector4[] targetAmounts, amounts;
    readonly bool[] changed;
    readonly int[,] squares;
    readonly MeshBuilder meshBuilder = new();
    bool isSettled = true;

    /// <param name="width">Cells along x.</param>
    /// <param name="depth">Cells along z.</param>
    public GroundCover(int width, int depth)
    {
        (this.width, this.depth) = (width + 2, depth + 2);
        targetAmounts = new Vector4[this.width * this.depth];
        amounts = new Vector4[targetAmounts.Length];
        changed = new bool[targetAmounts.Length];
        squares = new int[this.width * PixelsPerCell / PixelsPerSquare, this.depth * PixelsPerCell / PixelsPerSquare];
        Mesh = new(CreateVertices(), [], "ground cover", null, new MeshPart[shaders.Length]);
        RebuildMesh();
        CoverageMap = new(this.width * PixelsPerCell, this.depth * PixelsPerCell, "ground cover") { HoldsShaderData = true };
    }

    public Texture CoverageMap { get; }

    /// <summary>Squares to draw the covers on; nothing else pays for them.</summary>
    public Mesh Mesh { get; }

    /// <summary>One for each part of the mesh, for cells of size 1 whose first corner lies at a place.</summary>
    public Material[] CreateMaterials(float x, float z) => [.. shaders.Select(shader =>
    {
        var material = new Material(shader) { MainTexture = CoverageMap };
        material.SetVector("_MapRect", new(x - 1, z - 1, width, depth));
        return material;
    })];

    /// <param name="amount">Below 1 it has begun to dry or melt.</param>
    public void SetCover(int x, int z, GroundCoverKind cover, float amount = 1)
    {
        ref var laid = ref targetAmounts[(z + 1) * width + x + 1];
        var part = ChannelOf(cover) * amount;
        if (laid == part) return;
        laid = part;
        isSettled = false;
    }

    /// <summary>Lets covers grow and shrink.</summary>
    public void Step(float seconds)
    {
        if (isSettled) return;
        isSettled = true;
        var step = seconds / Time;
        for (var i = 0; i < targetAmounts.Length; i++)
        {
            var now = amounts[i];
            changed[i] = now != targetAmounts[i];
            if (!changed[i]) continue;
            amounts[i] = Vector4.Clamp(targetAmounts[i], now - new Vector4(step), now + new Vector4(step));
            isSettled &= amounts[i] == targetAmounts[i];
        }
        PaintCoverage();
        if (UpdateSquares()) RebuildMesh();
    }

    static Vector4 ChannelOf(GroundCoverKind cover) => cover switch
    {
        GroundCoverKind.Oil => Vector4.UnitX,
        GroundCoverKind.Ice => Vector4.UnitY,
        GroundCoverKind.Water => Vector4.UnitZ,
        GroundCoverKind.Ashes => Vector4.UnitW,
        _ => default,
    };

    void PaintCoverage()
    {
        var dots = CoverageMap.Pixels;
        for (var z = 0; z < depth; z++)
            for (var x = 0; x < width; x++)
            {
                if (!IsNearChange(x, z)) continue;
                for (var dot = 0; dot < PixelsPerCell * PixelsPerCell; dot++)
                {
                    var (row, column) = (z * PixelsPerCell + dot / PixelsPerCell, x * PixelsPerCell + dot % PixelsPerCell);
                    var parts = Vector4.Min(AmountsAt(x, z, dot), Vector4.One) * 255;
                    dots[row * CoverageMap.Width + column] = new((byte)parts.X, (byte)parts.Y, (byte)parts.Z, (byte)parts.W);
                }
            }
        CoverageMap.Apply();
    }

    /// <summary>How much lies at a dot of a cell: what the cells round it have, by their weights.</summary>
    Vector4 AmountsAt(int x, int z, int dot)
    {
        var sum = Vector4.Zero;
        var weight = dot * 9;
        for (var j = z - 1; j <= z + 1; j++)
            for (var i = x - 1; i <= x + 1; i++, weight++)
                if (i >= 0 && j >= 0 && i < width && j < depth) sum += amounts[j * width + i] * weights[weight];
        return sum;
    }

    /// <summary>Finds out which kinds the shaders show in each square, and tells whether they are others than before.</summary>
    bool UpdateSquares()
    {
        var isOther = false;
        for (var z = 0; z < squares.GetLength(1); z++)
            for (var x = 0; x < squares.GetLength(0); x++)
            {
                var kinds = KindsIn(x, z);
                isOther |= squares[x, z] != kinds;
                squares[x, z] = kinds;
            }
        return isOther;
    }

    /// <summary>The kinds that the shaders show in a square, a bit for each.</summary>
    int KindsIn(int x, int z)
    {
        // What they see sways by some dots. Of ashes they show even a little.
        const int Sway = 2, Least = 127, LeastAshes = 50;
        var (left, right) = (Math.Max(x * PixelsPerSquare - Sway, 0), Math.Min((x + 1) * PixelsPerSquare + Sway, CoverageMap.Width));
        var (low, high) = (Math.Max(z * PixelsPerSquare - Sway, 0), Math.Min((z + 1) * PixelsPerSquare + Sway, CoverageMap.Height));
        var kinds = 0;
        for (var row = low; row < high; row++)
            foreach (var dot in CoverageMap.Pixels.Slice(row * CoverageMap.Width + left, right - left))
            {
                if (dot.R >= Least) kinds |= 1;
                if (dot.G >= Least) kinds |= 2;
                if (dot.B >= Least) kinds |= 4;
                if (dot.A >= LeastAshes) kinds |= 8;
            }
        return kinds;
    }

    /// <summary>The corners of all squares. Only which of them are drawn ever changes.</summary>
    MeshVertex[] CreateVertices()
    {
        const float Side = (float)PixelsPerSquare / PixelsPerCell;
        var corners = new MeshVertex[(squares.GetLength(0) + 1) * (squares.GetLength(1) + 1)];
        for (var i = 0; i < corners.Length; i++)
        {
            var (row, column) = Math.DivRem(i, squares.GetLength(0) + 1);
            corners[i] = MeshBuilder.Level(column * Side - 1, 0, row * Side - 1);
        }
        return corners;
    }

    void RebuildMesh()
    {
        var row = squares.GetLength(0) + 1;
        meshBuilder.Indices.Clear();
        for (var kind = 0; kind < shaders.Length; kind++)
        {
            var start = meshBuilder.Indices.Count;
            // A triangle that nobody sees: so its program is ready before the first fire.
            meshBuilder.AddTriangle(0, 0, 0);
            for (var z = 0; z < squares.GetLength(1); z++)
                for (var x = 0; x < row - 1; x++)
                {
                    var corner = z * row + x;
                    if ((squares[x, z] >> kind & 1) != 0) meshBuilder.AddQuad(corner, corner + row, corner + row + 1, corner + 1);
                }
            Mesh.Parts[kind] = new(start, meshBuilder.Indices.Count - start, shaders[kind]);
        }
        // Only more of them than ever before need new memory.
        if (Mesh.Indices.Length < meshBuilder.Indices.Count) Mesh.Indices = new int[meshBuilder.Indices.Capacity];
        meshBuilder.Indices.CopyTo(Mesh.Indices);
        Mesh.ApplyTriangles();
    }

    bool IsNearChange(int x, int z)
    {
        for (var j = Math.Max(z - 1, 0); j <= Math.Min(z + 1, depth - 1); j++)
            for (var i = Math.Max(x - 1, 0); i <= Math.Min(x + 1, width - 1); i++)
                if (changed[j * width + i]) return true;
        return false;
    }

    static float[] Weights()
    {
        var weights = new float[PixelsPerCell * PixelsPerCell * 9];
        for (var dot = 0; dot < PixelsPerCell * PixelsPerCell; dot++)
        {
            float x = (dot % PixelsPerCell + .5f) / PixelsPerCell, z = (dot / PixelsPerCell + .5f) / PixelsPerCell;
            var own = weights.AsSpan(dot * 9, 9);
            var all = 0f;
            for (var i = 0; i < 9; i++)
            {
                float dx = i % 3 - .5f - x, dz = i / 3 - .5f - z;
                own[i] = MathF.Exp(-(dx * dx + dz * dz) * 2.6f);
                all += own[i];
            }
            // A little more than all, or a single cell would be smaller than its square.
            foreach (ref var weight in own) weight *= 1.15f / all;
        }
        return weights;
    }
}
