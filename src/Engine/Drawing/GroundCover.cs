using System.Numerics;

namespace Engine;

/// <summary>What can lie on a cell of the ground.</summary>
public enum Cover { None, Oil, Ice, Water, Ashes }

/// <summary>
/// Puddles, ice and ashes on the square cells of the ground. They grow from the middle of their cell and shrink to it again, and those of one
/// kind flow together. Shaders draw them with round edges by a picture in which each kind has a part of its own: the cells,
/// blurred.
/// </summary>
public sealed class GroundCover
{
    const int DotsPerCell = 6;

    /// <summary>The side of the squares that are drawn, where something may be seen.</summary>
    const int DotsPerSquare = 2;

    /// <summary>Seconds until a cell is covered or bare.</summary>
    const float Time = 0.35f;

    /// <summary>They draw a kind each, in the order of the picture's parts.</summary>
    static readonly string[] shaders = ["Game/Oil", "Game/Ice", "Game/Water", "Game/Ashes"];

    /// <summary>By how much the cells round a dot count, for each dot of a cell.</summary>
    static readonly float[] weights = Weights();

    readonly int width, depth;

    // With a margin of one cell all round, into which edges reach.
    readonly Vector4[] wanted, amounts;
    readonly bool[] changed;
    readonly int[,] squares;
    bool isSettled = true;

    /// <param name="width">Cells along x.</param>
    /// <param name="depth">Cells along z.</param>
    public GroundCover(int width, int depth)
    {
        (this.width, this.depth) = (width + 2, depth + 2);
        wanted = new Vector4[this.width * this.depth];
        amounts = new Vector4[wanted.Length];
        changed = new bool[wanted.Length];
        squares = new int[this.width * DotsPerCell / DotsPerSquare, this.depth * DotsPerCell / DotsPerSquare];
        MakeSquares();
        Picture = new(this.width * DotsPerCell, this.depth * DotsPerCell, "ground cover") { HoldsNumbers = true };
    }

    public Texture Picture { get; }

    /// <summary>Squares to draw the covers on; nothing else pays for them.</summary>
    public Mesh Mesh { get; } = new([], [], "ground cover", null, new MeshPart[shaders.Length]);

    /// <summary>One for each part of the mesh, for cells of size 1 whose first corner lies at a place.</summary>
    public Material[] MaterialsAt(float x, float z) => [.. shaders.Select(shader =>
    {
        var material = new Material(shader) { MainTexture = Picture };
        material.SetVector("_MapRect", new(x - 1, z - 1, width, depth));
        return material;
    })];

    /// <param name="amount">Below 1 it has begun to dry or melt.</param>
    public void Lay(int x, int z, Cover cover, float amount = 1)
    {
        ref var laid = ref wanted[(z + 1) * width + x + 1];
        var part = PartOf(cover) * amount;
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
        for (var i = 0; i < wanted.Length; i++)
        {
            var now = amounts[i];
            changed[i] = now != wanted[i];
            if (!changed[i]) continue;
            amounts[i] = Vector4.Clamp(wanted[i], now - new Vector4(step), now + new Vector4(step));
            isSettled &= amounts[i] == wanted[i];
        }
        Paint();
        if (FindSquares()) MakeSquares();
    }

    static Vector4 PartOf(Cover cover) => cover switch
    {
        Cover.Oil => Vector4.UnitX,
        Cover.Ice => Vector4.UnitY,
        Cover.Water => Vector4.UnitZ,
        Cover.Ashes => Vector4.UnitW,
        _ => default,
    };

    void Paint()
    {
        var dots = Picture.Pixels;
        for (var z = 0; z < depth; z++)
            for (var x = 0; x < width; x++)
            {
                if (!IsNearChange(x, z)) continue;
                for (var dot = 0; dot < DotsPerCell * DotsPerCell; dot++)
                {
                    var (sum, weight) = (Vector4.Zero, dot * 9);
                    for (var j = z - 1; j <= z + 1; j++)
                        for (var i = x - 1; i <= x + 1; i++, weight++)
                            if (i >= 0 && j >= 0 && i < width && j < depth) sum += amounts[j * width + i] * weights[weight];
                    sum = Vector4.Min(sum, Vector4.One) * 255;
                    dots[(z * DotsPerCell + dot / DotsPerCell) * Picture.Width + x * DotsPerCell + dot % DotsPerCell] = new((byte)sum.X, (byte)sum.Y, (byte)sum.Z, (byte)sum.W);
                }
            }
        Picture.Apply();
    }

    /// <summary>Finds out which kinds the shaders show in each square, and tells whether they are others than before.</summary>
    bool FindSquares()
    {
        // What they see sways by some dots. Of ashes they show even a little.
        const int Sway = 2, Least = 127, LeastAshes = 50;
        var dots = Picture.Pixels;
        var isOther = false;
        for (var z = 0; z < squares.GetLength(1); z++)
            for (var x = 0; x < squares.GetLength(0); x++)
            {
                var (from, to) = (Math.Max(x * DotsPerSquare - Sway, 0), Math.Min((x + 1) * DotsPerSquare + Sway, Picture.Width));
                var most = default(Pixel);
                for (var row = Math.Max(z * DotsPerSquare - Sway, 0); row < Math.Min((z + 1) * DotsPerSquare + Sway, Picture.Height); row++)
                    foreach (var dot in dots.Slice(row * Picture.Width + from, to - from))
                        most = new(Math.Max(most.R, dot.R), Math.Max(most.G, dot.G), Math.Max(most.B, dot.B), Math.Max(most.A, dot.A));
                var kinds = (most.R >= Least ? 1 : 0) | (most.G >= Least ? 2 : 0) | (most.B >= Least ? 4 : 0) | (most.A >= LeastAshes ? 8 : 0);
                isOther |= squares[x, z] != kinds;
                squares[x, z] = kinds;
            }
        return isOther;
    }

    void MakeSquares()
    {
        const float Side = (float)DotsPerSquare / DotsPerCell;
        // From corner to corner of the map each kind has a triangle that nobody sees. So its program is ready before the first fire.
        var corners = new List<MeshVertex> { new(new(-1, 0, -1), Vector3.UnitY, Vector4.One, default), new(new(width - 1, 0, depth - 1), Vector3.UnitY, Vector4.One, default) };
        var indices = new List<int>();
        for (var kind = 0; kind < shaders.Length; kind++)
        {
            var start = indices.Count;
            indices.AddRange([0, 1, 0]);
            for (var z = 0; z < squares.GetLength(1); z++)
                for (var x = 0; x < squares.GetLength(0); x++)
                {
                    if ((squares[x, z] >> kind & 1) == 0) continue;
                    var first = corners.Count;
                    foreach (var (dx, dz) in ((int, int)[])[(0, 0), (0, 1), (1, 1), (1, 0)])
                        corners.Add(new(new((x + dx) * Side - 1, 0, (z + dz) * Side - 1), Vector3.UnitY, Vector4.One, default));
                    indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
                }
            Mesh.Parts[kind] = new(start, indices.Count - start, shaders[kind]);
        }
        (Mesh.Vertices, Mesh.Indices) = ([.. corners], [.. indices]);
        Mesh.Apply();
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
        var weights = new float[DotsPerCell * DotsPerCell * 9];
        for (var dot = 0; dot < DotsPerCell * DotsPerCell; dot++)
        {
            float x = (dot % DotsPerCell + .5f) / DotsPerCell, z = (dot / DotsPerCell + .5f) / DotsPerCell, all = 0;
            for (var i = 0; i < 9; i++)
            {
                float dx = i % 3 - .5f - x, dz = i / 3 - .5f - z;
                all += weights[dot * 9 + i] = MathF.Exp(-(dx * dx + dz * dz) * 2.6f);
            }
            // A little more than all, or a single cell would be smaller than its square.
            for (var i = 0; i < 9; i++) weights[dot * 9 + i] *= 1.15f / all;
        }
        return weights;
    }
}
