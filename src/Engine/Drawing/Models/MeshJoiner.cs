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
            var node = model.Nodes[i];
            places[i] = model.RestPose.LocalMatrix(i) * (node.Parent >= 0 ? places[node.Parent] : place);
            if (node.Mesh is { } mesh) Add(mesh, places[i], isHidden);
        }
    }

    void Add(Mesh mesh, in Matrix4x4 place, Predicate<Vector3>? isHidden)
    {
        // The numbers of its corners in the joined mesh, counted from 1; what only hidden triangles have is left out.
        var numbers = new int[mesh.Vertices.Length];
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var triangle = mesh.Indices.AsSpan(i, 3);
            if (isHidden?.Invoke(Vector3.Transform(MiddleOf(mesh, triangle), place)) == true) continue;
            foreach (var corner in triangle)
            {
                if (numbers[corner] == 0)
                {
                    vertices.Add(Moved(mesh.Vertices[corner], place));
                    numbers[corner] = vertices.Count;
                }
                indices.Add(numbers[corner] - 1);
            }
        }
    }

    static Vector3 MiddleOf(Mesh mesh, ReadOnlySpan<int> triangle)
    {
        var corners = mesh.Vertices;
        return (corners[triangle[0]].Position + corners[triangle[1]].Position + corners[triangle[2]].Position) / 3;
    }

    static MeshVertex Moved(in MeshVertex corner, in Matrix4x4 place) => corner with
    {
        Position = Vector3.Transform(corner.Position, place),
        Normal = Base.Space.Normal(Vector3.TransformNormal(corner.Normal, place)),
    };

    /// <summary>The mesh of all that was added; none when nothing was.</summary>
    public Mesh? Build(string name) => vertices.Count == 0 ? null : new([.. vertices], [.. indices], name);
}
