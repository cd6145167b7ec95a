/*
 * Turns the bytes of a binary glTF file into a ModelData with nodes, meshes, skins, the rest pose
 * and clips. The nodes are put in order first, because parents, bones and the rest pose refer to a
 * node by its index in that list. Skins are converted once each, meshes once for each node that
 * uses them, and animation curves are sampled at a fixed rate. Positions, normals, rotations and
 * bind matrices go through a Mirror overload on the way. A failed check throws, and the public
 * Read wraps the error together with the model's name.
 */
using System.Numerics;
using SharpGLTF.Animations;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;
using FileNode = SharpGLTF.Schema2.Node;

namespace Engine;

/// <summary>
/// A reader for model files. Because they are right-handed, it mirrors everything along x
/// and reverses the triangles. No other code needs to know about this.
/// </summary>
static class ModelReader
{
    const int MaxNodes = 4096, MaxIndices = Mesh.MaxVertices * 6;
    const float MaxClipSeconds = 600;

    public static ModelData Read(byte[] file, string name)
    {
        // Messages thrown further down are fragments such as "it is too large", because they are
        // placed after the colon below. Running out of memory passes through unwrapped.
        try
        {
            using var stream = new MemoryStream(file, false);
            // With the library's validation skipped, node counts, vertex numbers and bone numbers
            // are checked by the methods below.
            return Read(ModelRoot.ReadGLB(stream, new ReadSettings { Validation = ValidationMode.Skip }), name);
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            throw new InvalidDataException($"The model {name} can't be read: {error.Message}", error);
        }
    }

    static ModelData Read(ModelRoot model, string name)
    {
        if (model.LogicalNodes.Count > MaxNodes)
            throw new InvalidDataException($"it has {model.LogicalNodes.Count} nodes; the maximum is {MaxNodes}");
        // This covers vertex data and key frames as well as indices, before any of them is
        // converted.
        if (model.LogicalAccessors.Any(accessor => accessor.Count > MaxIndices)) throw new InvalidDataException("it is too large");
        var nodes = SortParentsFirst(model);
        var nodeIndices = nodes.Index().ToDictionary(entry => entry.Item, entry => entry.Index);
        var skins = model.LogicalSkins.ToDictionary(skin => skin, skin => ReadSkin(skin, nodeIndices));
        var rest = new Pose(nodes.Count);
        for (var i = 0; i < nodes.Count; i++)
            (rest.Positions[i], rest.Rotations[i], rest.Scales[i]) = Mirror(nodes[i].LocalTransform);
        // The query is lazy, so ReadClip runs inside ToDictionary on the next line. Clip names are
        // keys there, and two clips with the same name make the whole read fail.
        var clips = model.LogicalAnimations.Select(animation => ReadClip(animation, nodes));
        return new(name, [.. nodes.Select(ReadNode)], rest, clips.ToDictionary(clip => clip.Name));

        ModelNode ReadNode(FileNode node)
        {
            var parent = node.VisualParent == null ? -1 : nodeIndices[node.VisualParent];
            // The bone count is passed along because it decides whether the mesh gets bone
            // weights; 0 makes it rigid.
            var mesh = node.Mesh == null ? null : ReadMesh(node.Mesh, node.Name ?? name, node.Skin?.JointsCount ?? 0);
            return new(node.Name ?? "", parent, mesh, node.Skin == null ? null : skins[node.Skin]);
        }
    }

    /// <summary>
    /// Walks depth-first from each root, so a parent is added before its children even if the file
    /// lists them the other way round. ModelData.Mask relies on this when it passes weights down in
    /// a single loop.
    /// </summary>
    static List<FileNode> SortParentsFirst(ModelRoot model)
    {
        var nodes = new List<FileNode>();
        void Add(FileNode node)
        {
            // Read has already limited the file to MaxNodes nodes, so a longer list means that
            // some node was visited twice. This also ends the recursion.
            if (nodes.Count > MaxNodes) throw new InvalidDataException("its nodes contain each other");
            nodes.Add(node);
            foreach (var child in node.VisualChildren) Add(child);
        }
        foreach (var node in model.LogicalNodes)
            if (node.VisualParent == null) Add(node);
        return nodes;
    }

    static Vector3 Mirror(Vector3 v) => new(-v.X, v.Y, v.Z);
    /// <summary>
    /// Rotations about x stay the same and those about y and z change direction: a quarter turn
    /// about y, (0, 0.71, 0, 0.71), becomes (0, -0.71, 0, 0.71).
    /// </summary>
    static Quaternion Mirror(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);

    static (Vector3, Quaternion, Vector3) Mirror(SharpGLTF.Transforms.AffineTransform transform)
    {
        var parts = transform.GetDecomposed();
        // Scale has no direction, so flipping an axis leaves it as it is.
        return (Mirror(parts.Translation), Mirror(parts.Rotation), parts.Scale);
    }

    static Matrix4x4 Mirror(Matrix4x4 m)
    {
        var mirror = Matrix4x4.CreateScale(-1, 1, 1);
        // The first factor takes a mirrored point back to the file's space, and the last one
        // mirrors the result again. The mirror is its own inverse.
        return mirror * m * mirror;
    }

    static MeshSkin ReadSkin(Skin skin, Dictionary<FileNode, int> nodeIndices)
    {
        // The order of the joints must be kept, because the bone numbers in the vertices are
        // positions in this list, not node indices.
        var joints = Enumerable.Range(0, skin.JointsCount).Select(skin.GetJoint).ToArray();
        if (joints.Length > MeshSkin.MaxJoints)
            throw new InvalidDataException($"a skin has {joints.Length} bones; the maximum is {MeshSkin.MaxJoints}");
        return new([.. joints.Select(joint => nodeIndices[joint.Joint])], [.. joints.Select(joint => Mirror(joint.InverseBindMatrix))]);
    }

    static Mesh ReadMesh(SharpGLTF.Schema2.Mesh mesh, string name, int joints)
    {
        var vertices = new List<MeshVertex>();
        // Runs parallel to the vertices, with one entry for each.
        var skin = joints > 0 ? new List<BoneWeights>() : null;
        var indices = new List<int>();
        var parts = new List<MeshPart>();
        foreach (var primitive in mesh.Primitives)
        {
            var positions = RequireAccessor(primitive, "POSITION", "a mesh has no vertices");
            if (vertices.Count + positions.Count > Mesh.MaxVertices) throw new InvalidDataException("a mesh has too many vertices");
            if (primitive.IndexAccessor is { Count: > MaxIndices }) throw new InvalidDataException("a mesh has too many triangles");
            // All primitives share one vertex list, so their indices are shifted by the vertices
            // before them. After a primitive of 100 vertices, triangle (0, 1, 2) is stored as 100,
            // 102, 101.
            var first = vertices.Count;
            AddVertices(vertices, primitive, positions.AsVector3Array());
            if (skin != null) AddSkin(skin, primitive, positions.Count, joints);
            var start = indices.Count;
            foreach (var (a, b, c) in primitive.GetTriangleIndices())
            {
                // Checked before the shift, against this primitive's own vertices; afterwards a
                // wrong number could land among those of another primitive.
                if (!IsValidVertex(a) || !IsValidVertex(b) || !IsValidVertex(c))
                    throw new InvalidDataException("a triangle refers to a vertex that doesn't exist");
                // Mirroring turns triangles inside out, so the last two corners are swapped to
                // keep the front side.
                indices.AddRange([first + a, first + c, first + b]);
            }
            parts.Add(new(start, indices.Count - start, primitive.Material?.Name ?? ""));

            bool IsValidVertex(int number) => number >= 0 && number < positions.Count;
        }
        return new([.. vertices], [.. indices], name, skin?.ToArray(), [.. parts]);
    }

    static Accessor RequireAccessor(MeshPrimitive primitive, string what, string problem) =>
        primitive.GetVertexAccessor(what) ?? throw new InvalidDataException(problem);

    static void AddVertices(List<MeshVertex> vertices, MeshPrimitive primitive, IList<Vector3> positions)
    {
        var normals = primitive.GetVertexAccessor("NORMAL")?.AsVector3Array();
        var colours = primitive.GetVertexAccessor("COLOR_0")?.AsColorArray();
        var uvs = primitive.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array();
        for (var i = 0; i < positions.Count; i++)
        {
            // Missing attributes get defaults: a normal pointing up, white, and texture
            // coordinates of zero.
            var normal = normals == null ? Vector3.UnitY : Mirror(normals[i]);
            var colour = colours == null ? Vector4.One : colours[i];
            // The vertical texture coordinate is flipped, so 0.25 becomes 0.75.
            var uv = uvs == null ? default : new Vector2(uvs[i].X, 1 - uvs[i].Y);
            vertices.Add(new(Mirror(positions[i]), normal, colour, uv));
        }
    }

    static void AddSkin(List<BoneWeights> skin, MeshPrimitive primitive, int count, int joints)
    {
        var bones = RequireAccessor(primitive, "JOINTS_0", "a mesh with bones has no bone indices").AsVector4Array();
        var weights = RequireAccessor(primitive, "WEIGHTS_0", "a mesh with bones has no bone weights").AsVector4Array();
        for (var i = 0; i < count; i++) skin.Add(FindStrongestBones(bones[i], weights[i], joints));
    }

    /// <summary>Returns the two bones with the highest weights for a vertex, with weights that add up to 1.</summary>
    static BoneWeights FindStrongestBones(Vector4 bones, Vector4 weights, int joints)
    {
        // Weights (0.1, 0.5, 0.1, 0.3) make bone slot 1 first and slot 3 second, and 0.5 and 0.3
        // are scaled to 0.625 and 0.375.
        int first = 0, second = 1;
        for (var i = 1; i < 4; i++)
            if (weights[i] > weights[first]) (first, second) = (i, first);
            else if (weights[i] > weights[second]) second = i;
        var (a, b) = (weights[first], weights[second]);
        // A vertex without weight follows bone 0 fully, which avoids a division by zero. The
        // negated comparison also catches NaN.
        if (!(a > 0)) return new(0, 0, 1, 0);
        // With a second weight of zero, its bone number is replaced by the first, so an unused
        // number can't fail the next check.
        if (!(b > 0)) second = first;
        if (!(bones[first] < joints && bones[second] < joints))
            throw new InvalidDataException("a vertex refers to a bone that doesn't exist");
        return new(bones[first], bones[second], a / (a + b), b / (a + b));
    }

    /// <summary>The animation curves of a node; null for properties that the clip leaves in the rest pose.</summary>
    sealed class Curves
    {
        public ICurveSampler<Vector3>? Position, Scale;
        public ICurveSampler<Quaternion>? Rotation;
    }

    static SkeletalClip ReadClip(Animation animation, List<FileNode> nodes)
    {
        var length = animation.Duration;
        // Written as a negated range so that a NaN length is rejected too.
        if (!(length is >= 0 and <= MaxClipSeconds))
            throw new InvalidDataException($"the clip {animation.Name} is {length} seconds long; the maximum is {MaxClipSeconds}");
        // One second gives 31 frames, 0 to 30, and a length of zero gives one. Subtracting 0.01
        // keeps a rounding error just above a whole frame from adding another.
        var frames = (int)MathF.Ceiling(length * SkeletalClip.FramesPerSecond - 0.01f) + 1;
        var curves = new Dictionary<FileNode, Curves>();
        foreach (var channel in animation.Channels)
        {
            if (channel.TargetNode is not { } node) continue;
            var found = curves.GetValueOrDefault(node) ?? new();
            curves[node] = found;
            // Other properties are ignored, but their node is already in the dictionary and gets a
            // track that holds its rest pose.
            switch (channel.TargetNodePath)
            {
                case PropertyPath.translation: found.Position = channel.GetTranslationSampler().CreateCurveSampler(true); break;
                case PropertyPath.rotation: found.Rotation = channel.GetRotationSampler().CreateCurveSampler(true); break;
                case PropertyPath.scale: found.Scale = channel.GetScaleSampler().CreateCurveSampler(true); break;
            }
        }
        return new(animation.Name, length, [.. nodes.Where(curves.ContainsKey).Select(node => ReadTrack(node, curves[node]))]);

        SkeletalClip.Track ReadTrack(FileNode node, Curves curve)
        {
            var rest = node.LocalTransform.GetDecomposed();
            var rotations = Sample(curve.Rotation, rest.Rotation, Mirror);
            // A rotation can be written as two opposite quaternions. Use the one closer to the previous frame,
            // so that interpolation takes the shorter path.
            for (var i = 1; i < rotations.Length; i++)
                if (Quaternion.Dot(rotations[i], rotations[i - 1]) < 0) rotations[i] = -rotations[i];
            var positions = Sample(curve.Position, rest.Translation, Mirror);
            return new(node.Name, positions, rotations, Sample(curve.Scale, rest.Scale, scale => scale));
        }

        T[] Sample<T>(ICurveSampler<T>? curve, T rest, Func<T, T> mirror) where T : IEquatable<T>
        {
            // A property without a curve becomes a single rest value, mirrored like the sampled
            // ones.
            if (curve == null) return [mirror(rest)];
            var values = new T[frames];
            var changes = false;
            for (var i = 0; i < frames; i++)
            {
                // The last frame can fall after the end and is clamped to it: a clip of 0.05 s has
                // frames at 0, 0.033 and 0.05.
                values[i] = mirror(curve.GetPoint(MathF.Min(i / SkeletalClip.FramesPerSecond, length)));
                // Comparing with the first value is enough, since a curve that never differs from
                // it is constant and shrinks to one entry.
                changes |= !values[i].Equals(values[0]);
            }
            return changes ? values : [values[0]];
        }
    }
}
