using System.Numerics;

namespace Engine;

/// <summary>A builder that joins many static meshes into one, so that they are drawn together.</summary>
public sealed class MeshJoiner
{
    readonly List<MeshVertex> vertices = [];
    readonly List<int> indices = [];

    /// <summary>Adds all meshes of a model in its rest pose. Bones and materials are ignored.</summary>
    /// <param name="isHidden">Returns whether a triangle with the given centre can never be seen. Such triangles are left out.</param>
    public void Add(ModelData model, Matrix4x4 matrix, Predicate<Vector3>? isHidden = null)
    {
        var matrices = new Matrix4x4[model.Nodes.Count];
        for (var i = 0; i < matrices.Length; i++)
        {
            var node = model.Nodes[i];
            matrices[i] = model.RestPose.LocalMatrix(i) * (node.Parent >= 0 ? matrices[node.Parent] : matrix);
            if (node.Mesh is { } mesh) Add(mesh, matrices[i], isHidden);
        }
    }

    void Add(Mesh mesh, in Matrix4x4 matrix, Predicate<Vector3>? isHidden)
    {
        // For each vertex, its index in the joined mesh plus 1, or 0 if it hasn't been added. Only visible triangles add their vertices.
        var newIndices = new int[mesh.Vertices.Length];
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var triangle = mesh.Indices.AsSpan(i, 3);
            if (isHidden?.Invoke(Vector3.Transform(GetCentre(mesh, triangle), matrix)) == true) continue;
            foreach (var vertex in triangle)
            {
                if (newIndices[vertex] == 0)
                {
                    vertices.Add(TransformVertex(mesh.Vertices[vertex], matrix));
                    newIndices[vertex] = vertices.Count;
                }
                indices.Add(newIndices[vertex] - 1);
            }
        }
    }

    static Vector3 GetCentre(Mesh mesh, ReadOnlySpan<int> triangle)
    {
        var vertices = mesh.Vertices;
        return (vertices[triangle[0]].Position + vertices[triangle[1]].Position + vertices[triangle[2]].Position) / 3;
    }

    static MeshVertex TransformVertex(in MeshVertex vertex, in Matrix4x4 matrix) => vertex with
    {
        Position = Vector3.Transform(vertex.Position, matrix),
        Normal = Base.Space.NormalizeOrZero(Vector3.TransformNormal(vertex.Normal, matrix)),
    };

    /// <summary>Returns the joined mesh, or null if nothing was added.</summary>
    public Mesh? Build(string name) => vertices.Count == 0 ? null : new([.. vertices], [.. indices], name);
}
