using System.Numerics;

namespace Engine;

/// <summary>Makes one mesh of many that stand still, so that they are drawn at once.</summary>
public sealed class MeshJoiner
{
    readonly List<MeshVertex> vertices = [];
    readonly List<int> indices = [];

    /// <summary>Adds all meshes of a model, as it stands at a place. Bones and materials don't count.</summary>
    /// <param name="isHidden">Says by the middle of a triangle whether nobody can see it, whatever stands there.</param>
    public void Add(ModelData model, Matrix4x4 place, Predicate<Vector3>? isHidden = null)
    {
        var places = new Matrix4x4[model.Nodes.Count];
        for (var i = 0; i < places.Length; i++)
        {
            places[i] = Matrix4x4.CreateScale(model.Rest.Scales[i]) * Matrix4x4.CreateFromQuaternion(model.Rest.Rotations[i])
                * Matrix4x4.CreateTranslation(model.Rest.Positions[i]) * (model.Nodes[i].Parent is >= 0 and var parent ? places[parent] : place);
            if (model.Nodes[i].Mesh is { } mesh) Add(mesh, places[i], isHidden);
        }
    }

    void Add(Mesh mesh, in Matrix4x4 place, Predicate<Vector3>? isHidden)
    {
        // The numbers of its corners in the joined mesh, counted from 1; what only hidden triangles have is left out.
        var numbers = new int[mesh.Vertices.Length];
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var triangle = mesh.Indices.AsSpan(i, 3);
            if (isHidden != null)
            {
                var middle = (mesh.Vertices[triangle[0]].Position + mesh.Vertices[triangle[1]].Position + mesh.Vertices[triangle[2]].Position) / 3;
                if (isHidden(Vector3.Transform(middle, place))) continue;
            }
            foreach (var corner in triangle)
            {
                if (numbers[corner] == 0)
                {
                    var vertex = mesh.Vertices[corner];
                    vertices.Add(vertex with
                    {
                        Position = Vector3.Transform(vertex.Position, place), Normal = Base.Space.Normal(Vector3.TransformNormal(vertex.Normal, place)),
                    });
                    numbers[corner] = vertices.Count;
                }
                indices.Add(numbers[corner] - 1);
            }
        }
    }

    /// <summary>The mesh of all that was added; none when nothing was.</summary>
    public Mesh? Make(string name) => vertices.Count == 0 ? null : new([.. vertices], [.. indices], name);
}
