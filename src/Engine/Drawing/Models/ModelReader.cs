using System.Numerics;
using SharpGLTF.Animations;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;
using FileNode = SharpGLTF.Schema2.Node;

namespace Engine;

/// <summary>
/// Reads model files. They are right-handed: here, once, everything is mirrored along x and the triangles turned, so that
/// nobody else needs to know.
/// </summary>
static class ModelReader
{
    const int MostNodes = 4096, MostIndices = Mesh.MostVertices * 6;
    const float LongestClip = 600;

    public static ModelData Read(byte[] file, string name)
    {
        try
        {
            using var stream = new MemoryStream(file, false);
            var model = ModelRoot.ReadGLB(stream, new ReadSettings { Validation = ValidationMode.Skip });
            if (model.LogicalNodes.Count > MostNodes) throw new InvalidDataException($"it has {model.LogicalNodes.Count} nodes");
            if (model.LogicalAccessors.Any(accessor => accessor.Count > MostIndices)) throw new InvalidDataException("it is too large");
            var nodes = InOrder(model);
            var numbers = nodes.Select((node, i) => (node, i)).ToDictionary(entry => entry.node, entry => entry.i);
            var skins = model.LogicalSkins.ToDictionary(skin => skin, skin => ReadSkin(skin, numbers));
            var rest = new Pose(nodes.Count);
            for (var i = 0; i < nodes.Count; i++)
                (rest.Positions[i], rest.Rotations[i], rest.Scales[i]) = Mirrored(nodes[i].LocalTransform);
            return new(name,
                [.. nodes.Select(node => new ModelNode(node.Name ?? "", node.VisualParent is { } parent ? numbers[parent] : -1,
                    node.Mesh == null ? null : ReadMesh(node.Mesh, node.Name ?? name, node.Skin?.JointsCount ?? 0),
                    node.Skin == null ? null : skins[node.Skin]))],
                rest, model.LogicalAnimations.Select(animation => ReadClip(animation, nodes)).ToDictionary(clip => clip.Name));
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            throw new InvalidDataException($"The model {name} can't be read: {error.Message}", error);
        }
    }

    static List<FileNode> InOrder(ModelRoot model)
    {
        var nodes = new List<FileNode>();
        void Add(FileNode node)
        {
            if (nodes.Count > MostNodes) throw new InvalidDataException("its nodes hold each other");
            nodes.Add(node);
            foreach (var child in node.VisualChildren) Add(child);
        }
        foreach (var node in model.LogicalNodes)
            if (node.VisualParent == null) Add(node);
        return nodes;
    }

    static Vector3 Mirrored(Vector3 v) => new(-v.X, v.Y, v.Z);
    static Quaternion Mirrored(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);

    static (Vector3, Quaternion, Vector3) Mirrored(SharpGLTF.Transforms.AffineTransform place)
    {
        var parts = place.GetDecomposed();
        return (Mirrored(parts.Translation), Mirrored(parts.Rotation), parts.Scale);
    }

    static Matrix4x4 Mirrored(Matrix4x4 m)
    {
        var mirror = Matrix4x4.CreateScale(-1, 1, 1);
        return mirror * m * mirror;
    }

    static ModelSkin ReadSkin(Skin skin, Dictionary<FileNode, int> numbers)
    {
        var joints = Enumerable.Range(0, skin.JointsCount).Select(skin.GetJoint).ToArray();
        if (joints.Length > ModelSkin.MostJoints) throw new InvalidDataException($"a skin has {joints.Length} bones; {ModelSkin.MostJoints} are possible");
        return new([.. joints.Select(joint => numbers[joint.Joint])], [.. joints.Select(joint => Mirrored(joint.InverseBindMatrix))]);
    }

    static Mesh ReadMesh(SharpGLTF.Schema2.Mesh mesh, string name, int joints)
    {
        var vertices = new List<MeshVertex>();
        var skin = joints > 0 ? new List<MeshSkin>() : null;
        var indices = new List<int>();
        var parts = new List<MeshPart>();
        foreach (var primitive in mesh.Primitives)
        {
            var positions = primitive.GetVertexAccessor("POSITION") ?? throw new InvalidDataException("a mesh has no corners");
            if (vertices.Count + positions.Count > Mesh.MostVertices) throw new InvalidDataException("a mesh has too many corners");
            if (primitive.IndexAccessor is { Count: > MostIndices }) throw new InvalidDataException("a mesh has too many triangles");
            var first = vertices.Count;
            var places = positions.AsVector3Array();
            var normals = primitive.GetVertexAccessor("NORMAL")?.AsVector3Array();
            var colours = primitive.GetVertexAccessor("COLOR_0")?.AsColorArray();
            var uvs = primitive.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array();
            for (var i = 0; i < places.Count; i++)
                vertices.Add(new(Mirrored(places[i]), normals == null ? Vector3.UnitY : Mirrored(normals[i]), colours == null ? Vector4.One : colours[i],
                    uvs == null ? default : new(uvs[i].X, 1 - uvs[i].Y)));
            if (skin != null)
            {
                var bones = primitive.GetVertexAccessor("JOINTS_0")?.AsVector4Array() ?? throw new InvalidDataException("a mesh with bones doesn't name them");
                var weights = primitive.GetVertexAccessor("WEIGHTS_0")?.AsVector4Array() ?? throw new InvalidDataException("a mesh with bones has no weights");
                for (var i = 0; i < places.Count; i++) skin.Add(Strongest(bones[i], weights[i], joints));
            }
            var start = indices.Count;
            foreach (var (a, b, c) in primitive.GetTriangleIndices())
            {
                if (Math.Max(a, Math.Max(b, c)) >= places.Count || Math.Min(a, Math.Min(b, c)) < 0) throw new InvalidDataException("a triangle names a corner that isn't there");
                indices.AddRange([first + a, first + c, first + b]);
            }
            parts.Add(new(start, indices.Count - start, primitive.Material?.Name ?? ""));
        }
        return new([.. vertices], [.. indices], name, skin?.ToArray(), [.. parts]);
    }

    /// <summary>The two bones that a corner follows most.</summary>
    static MeshSkin Strongest(Vector4 bones, Vector4 weights, int joints)
    {
        int first = 0, second = 1;
        for (var i = 1; i < 4; i++)
            if (weights[i] > weights[first]) (first, second) = (i, first);
            else if (i != first && (second == first || weights[i] > weights[second])) second = i;
        var (a, b) = (weights[first], weights[second]);
        if (!(a > 0)) return new(0, 0, 1, 0);
        if (!(bones[first] < joints) || b > 0 && !(bones[second] < joints)) throw new InvalidDataException("a corner follows a bone that isn't there");
        return new(bones[first], b > 0 ? bones[second] : bones[first], a / (a + b), b / (a + b));
    }

    static Clip ReadClip(Animation animation, List<FileNode> nodes)
    {
        var length = animation.Duration;
        if (!(length is >= 0 and <= LongestClip)) throw new InvalidDataException($"the clip {animation.Name} lasts {length} seconds");
        var frames = (int)MathF.Ceiling(length * Clip.Rate - 0.01f) + 1;
        var curves = new Dictionary<FileNode, (ICurveSampler<Vector3>? Position, ICurveSampler<Quaternion>? Rotation, ICurveSampler<Vector3>? Scale)>();
        foreach (var channel in animation.Channels)
        {
            if (channel.TargetNode is not { } node) continue;
            var found = curves.GetValueOrDefault(node);
            switch (channel.TargetNodePath)
            {
                case PropertyPath.translation: found.Position = channel.GetTranslationSampler().CreateCurveSampler(true); break;
                case PropertyPath.rotation: found.Rotation = channel.GetRotationSampler().CreateCurveSampler(true); break;
                case PropertyPath.scale: found.Scale = channel.GetScaleSampler().CreateCurveSampler(true); break;
            }
            curves[node] = found;
        }
        return new(animation.Name, length, [.. nodes.Where(curves.ContainsKey).Select(node => ReadTrack(node, curves[node]))]);

        Clip.Track ReadTrack(FileNode node, (ICurveSampler<Vector3>? Position, ICurveSampler<Quaternion>? Rotation, ICurveSampler<Vector3>? Scale) curve)
        {
            var rest = node.LocalTransform.GetDecomposed();
            var rotations = Sample(curve.Rotation, rest.Rotation, Mirrored);
            for (var i = 1; i < rotations.Length; i++)
                if (Quaternion.Dot(rotations[i], rotations[i - 1]) < 0) rotations[i] = -rotations[i];
            return new(node.Name, Sample(curve.Position, rest.Translation, Mirrored), rotations, Sample(curve.Scale, rest.Scale, scale => scale));
        }

        T[] Sample<T>(ICurveSampler<T>? curve, T rest, Func<T, T> mirror) where T : IEquatable<T>
        {
            if (curve == null) return [mirror(rest)];
            var values = new T[frames];
            var changes = false;
            for (var i = 0; i < frames; i++)
            {
                values[i] = mirror(curve.GetPoint(MathF.Min(i / Clip.Rate, length)));
                changes |= !values[i].Equals(values[0]);
            }
            return changes ? values : [values[0]];
        }
    }
}
