using System.Numerics;

namespace Engine;

/// <summary>The vertices and triangles of a mesh that is being created by code. Front faces are clockwise.</summary>
public sealed class MeshBuilder
{
    public readonly List<MeshVertex> Vertices = [];
    public readonly List<int> Indices = [];

    /// <summary>Creates a white vertex of level ground.</summary>
    public static MeshVertex CreateGroundVertex(float x, float y, float z) => new(new(x, y, z), Vector3.UnitY, Vector4.One, default);

    /// <summary>Adds a vertex and returns its index.</summary>
    public int Add(in MeshVertex vertex)
    {
        Vertices.Add(vertex);
        return Vertices.Count - 1;
    }

    public void AddTriangle(int a, int b, int c) => Indices.AddRange([a, b, c]);

    public void AddQuad(int a, int b, int c, int d)
    {
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }

    public void AddQuad(in MeshVertex a, in MeshVertex b, in MeshVertex c, in MeshVertex d) => AddQuad(Add(a), Add(b), Add(c), Add(d));

    /// <summary>Adds a rectangle of level ground, from its lowest to its highest x and z.</summary>
    public void AddGroundQuad(float x0, float z0, float x1, float z1, float y) =>
        AddQuad(CreateGroundVertex(x0, y, z0), CreateGroundVertex(x0, y, z1), CreateGroundVertex(x1, y, z1), CreateGroundVertex(x1, y, z0));

    public Mesh Build(string name) => new([.. Vertices], [.. Indices], name);
}
