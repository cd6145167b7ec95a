using System.Numerics;

namespace Engine;

/// <summary>A node of a model: a bone, or the position of a mesh.</summary>
/// <param name="Parent">The index of the parent node, or -1. Parents come before their children.</param>
/// <param name="Skin">The bones that the mesh follows; null for a rigid mesh.</param>
public sealed record ModelNode(string Name, int Parent, Mesh? Mesh, MeshSkin? Skin);

/// <summary>The bones of a mesh: their node indices, and for each the matrix from the mesh to the bone in the rest pose.</summary>
public sealed class MeshSkin(int[] joints, Matrix4x4[] inverseBindMatrices)
{
    public const int MaxJoints = 48;

    public int[] Joints => joints;
    public Matrix4x4[] InverseBindMatrices => inverseBindMatrices;
}

/// <summary>A part of a mesh with the material that the file names for it.</summary>
readonly record struct ModelPart(Mesh Mesh, int Part, Material Material);

/// <summary>
/// A model file, converted to the engine's left-handed space: nodes with meshes, the rest pose, and animation clips by name.
/// </summary>
public sealed class ModelData : IResource<ModelData>
{
    static string IResource<ModelData>.Folder => "Model";
    static ModelData? IResource<ModelData>.Load(string path) => Resources.Files.ReadBytes(path) is { } file ? Read(file, path) : null;

    readonly Dictionary<string, int> nodeIndices = [];
    readonly Dictionary<SkeletalClip, BoundClip> boundClips = [];

    internal ModelData(string name, ModelNode[] nodes, Pose rest, Dictionary<string, SkeletalClip> clips)
    {
        (Name, Nodes, RestPose, Clips) = (name, nodes, rest, clips);
        for (var i = 0; i < nodes.Length; i++) nodeIndices.TryAdd(nodes[i].Name, i);
    }

    public string Name { get; }
    public IReadOnlyList<ModelNode> Nodes { get; }
    public Pose RestPose { get; }
    public IReadOnlyDictionary<string, SkeletalClip> Clips { get; }

    /// <summary>Whether the model is a single rigid mesh without a transformation of its own.</summary>
    internal bool IsSingleMesh => Nodes is [{ Mesh: not null, Skin: null }] && RestPose.IsIdentity(0);

    /// <summary>Returns the index of a node, or -1.</summary>
    public int IndexOf(string node) => nodeIndices.GetValueOrDefault(node, -1);

    /// <summary>
    /// Prepares a clip, which can come from another model, for playback on this one. Nodes that this model lacks are left out.
    /// </summary>
    public BoundClip Bind(SkeletalClip clip)
    {
        lock (boundClips) return boundClips.TryGetValue(clip, out var known) ? known : boundClips[clip] = new(clip, this);
    }

    /// <summary>Creates a mask that includes the named nodes and their descendants.</summary>
    public BoneMask Mask(params IEnumerable<string> nodes)
    {
        var weights = new float[Nodes.Count];
        var names = nodes.ToHashSet();
        for (var i = 0; i < weights.Length; i++)
        {
            var node = Nodes[i];
            var isBelow = node.Parent >= 0 && weights[node.Parent] > 0;
            if (isBelow || names.Contains(node.Name)) weights[i] = 1;
        }
        return new(weights);
    }

    /// <summary>Returns all parts of all meshes with their materials.</summary>
    internal ModelPart[] GetParts() =>
    [
        .. from mesh in Nodes.Select(node => node.Mesh).OfType<Mesh>()
           from part in mesh.Parts.Index()
           select new ModelPart(mesh, part.Index, Material.ForModel(part.Item.Material)),
    ];

    /// <summary>Reads a .glb file. Throws an exception with the file's name if it is corrupt or too large.</summary>
    public static ModelData Read(byte[] file, string name) => ModelReader.Read(file, name);

    public override string ToString() => Name;
}
