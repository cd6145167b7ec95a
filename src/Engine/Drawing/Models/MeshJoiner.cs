using System.Numerics;

namespace Engine;

/// <summary>Makes one mesh of many that stand still, so that they are drawn at once.</summary>
public sealed class MeshJoiner
{
    readonly List<MeshVertex> vertices = [];
    readonly List<int> indices = [];

    /// <summary>Adds all meshes of a model, as it stands at a place. Bones and materials don't count.</summary>
    public void Add(ModelData model, Matrix4x4 place)
    {
        var places = new Matrix4x4[model.Nodes.Count];
        for (var i = 0; i < places.Length; i++)
        {
            places[i] = Matrix4x4.CreateScale(model.Rest.Scales[i]) * Matrix4x4.CreateFromQuaternion(model.Rest.Rotations[i])
                * Matrix4x4.CreateTranslation(model.Rest.Positions[i]) * (model.Nodes[i].Parent is >= 0 and var parent ? places[parent] : place);
            if (model.Nodes[i].Mesh is { } mesh) Add(mesh, places[i]);
        }
    }

    void Add(Mesh mesh, in Matrix4x4 place)
    {
        var first = vertices.Count;
        foreach (var vertex in mesh.Vertices)
            vertices.Add(vertex with
            {
                Position = Vector3.Transform(vertex.Position, place), Normal = Base.Space.Normal(Vector3.TransformNormal(vertex.Normal, place)),
            });
        foreach (var index in mesh.Indices) indices.Add(first + index);
    }

    /// <summary>The mesh of all that was added; none when nothing was.</summary>
    public Mesh? Make(string name) => vertices.Count == 0 ? null : new([.. vertices], [.. indices], name);
}
