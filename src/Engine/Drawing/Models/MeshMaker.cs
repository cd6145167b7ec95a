using System.Numerics;

namespace Engine;

/// <summary>Collects the corners and triangles of a mesh that code makes. Triangles run clockwise, seen from the front.</summary>
sealed class MeshMaker
{
    public readonly List<MeshVertex> Corners = [];
    public readonly List<int> Indices = [];

    /// <summary>A white corner of level ground.</summary>
    public static MeshVertex Level(float x, float y, float z) => new(new(x, y, z), Vector3.UnitY, Vector4.One, default);

    /// <summary>Adds a corner and gives its number.</summary>
    public int Add(in MeshVertex corner)
    {
        Corners.Add(corner);
        return Corners.Count - 1;
    }

    public void Triangle(int a, int b, int c) => Indices.AddRange([a, b, c]);

    public void Square(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    public void Square(in MeshVertex a, in MeshVertex b, in MeshVertex c, in MeshVertex d) => Square(Add(a), Add(b), Add(c), Add(d));

    /// <summary>Adds a square of level ground, from its least to its greatest x and z.</summary>
    public void LevelSquare(float x0, float z0, float x1, float z1, float y) =>
        Square(Level(x0, y, z0), Level(x0, y, z1), Level(x1, y, z1), Level(x1, y, z0));

    public Mesh Make(string name) => new([.. Corners], [.. Indices], name);
}
