using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Pools the meshes of trails. Each pool holds meshes for up to 2, 4, 8 ... points.</summary>
public sealed class VarnTrailManager : Component
{
    readonly Queue<SmokeMesh>[] myMeshQueues = [.. Enumerable.Range(0, 32).Select(_ => new Queue<SmokeMesh>())];

    public static VarnTrailManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;
    protected override void WhenDestroyed() => Instance = null;

    /// <summary>Returns a mesh with room for at least the given number of points, which must be 1 or more.</summary>
    public SmokeMesh QueryMesh(int pointCount)
    {
        var size = BitOperations.Log2((uint)pointCount - 1) + 1;
        return myMeshQueues[size].TryDequeue(out var mesh) ? mesh : new(1 << size);
    }

    public void UnQueryMesh(SmokeMesh mesh) => myMeshQueues[BitOperations.Log2((uint)mesh.verticies.Length / 2)].Enqueue(mesh);
}

/// <summary>The mesh of a ribbon through points: two vertices for each point, and two triangles between neighbouring points.</summary>
public sealed class SmokeMesh
{
    public readonly Vector3[] verticies;
    public readonly Vector2[] uvs;
    public readonly Colour[] colors;
    public readonly int[] indicies;
    public readonly Mesh mesh;

    public SmokeMesh(int pointCount)
    {
        var corners = 2 * pointCount;
        verticies = new Vector3[corners];
        uvs = new Vector2[corners];
        colors = new Colour[corners];
        indicies = new int[6 * (pointCount - 1)];
        mesh = new(new MeshVertex[corners], indicies, "trail");
    }

    public int indexCountUse { get; private set; }

    /// <summary>Copies the arrays into the mesh. Triangles that are no longer used disappear.</summary>
    public void Apply(int indexCount)
    {
        if (indexCount < indexCountUse) Array.Clear(indicies, indexCount, indexCountUse - indexCount);
        indexCountUse = indexCount;
        for (var i = 0; i < verticies.Length; i++)
        {
            var colour = colors[i];
            mesh.Vertices[i] = new(verticies[i], Vector3.UnitY, new(colour.R, colour.G, colour.B, colour.A), uvs[i]);
        }
        mesh.Apply();
    }
}
