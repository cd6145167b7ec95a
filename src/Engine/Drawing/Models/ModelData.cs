using System.Numerics;

namespace Engine;

/// <summary>A node of a model: a bone, or the place of a mesh.</summary>
/// <param name="Parent">The number of the node above; -1 for none. Parents come before their children.</param>
/// <param name="Skin">The bones that the mesh follows; none for a stiff one.</param>
public sealed record ModelNode(string Name, int Parent, Mesh? Mesh, ModelSkin? Skin);

/// <summary>The bones of a mesh: their node numbers, and for each the way from the mesh to the bone at rest.</summary>
public sealed class ModelSkin(int[] joints, Matrix4x4[] toJoint)
{
    public const int MaxJoints = 48;

    public int[] Joints => joints;
    public Matrix4x4[] InverseBindMatrices => toJoint;
}

/// <summary>A part of a mesh with the material that the file names for it.</summary>
readonly record struct ModelPart(Mesh Mesh, int Part, Material Material);

/// <summary>A model file in the game's own left-handed space: nodes with meshes, the pose at rest, and motions by name.</summary>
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

    /// <summary>Whether it is a single mesh that stands where the model stands.</summary>
    internal bool IsSingleMesh => Nodes is [{ Mesh: not null, Skin: null }] && RestPose.IsIdentity(0);

    /// <summary>The number of a node; -1 for none.</summary>
    public int IndexOf(string node) => nodeIndices.GetValueOrDefault(node, -1);

    /// <summary>A clip of this model or of another one, ready to be played by this one. Nodes that the model lacks are left out.</summary>
    public BoundClip Bind(SkeletalClip clip)
    {
        lock (boundClips) return boundClips.TryGetValue(clip, out var known) ? known : boundClips[clip] = new(clip, this);
    }

    /// <summary>Lets through the named nodes and all below them.</summary>
    public BoneMask Mask(params IEnumerable<string> nodes)
    {
        var shares = new float[Nodes.Count];
        var names = nodes.ToHashSet();
        for (var i = 0; i < shares.Length; i++)
        {
            var node = Nodes[i];
            var isBelow = node.Parent >= 0 && shares[node.Parent] > 0;
            if (isBelow || names.Contains(node.Name)) shares[i] = 1;
        }
        return new(shares);
    }

    /// <summary>All that is drawn when the model is shown as a whole.</summary>
    internal ModelPart[] GetParts() =>
    [
        .. from mesh in Nodes.Select(node => node.Mesh).OfType<Mesh>()
           from part in mesh.Parts.Index()
           select new ModelPart(mesh, part.Index, Material.ForModel(part.Item.Material)),
    ];

    /// <summary>Reads a .glb file. A broken or absurdly large one is an error that tells its name.</summary>
    public static ModelData Read(byte[] file, string name) => ModelReader.Read(file, name);

    public override string ToString() => Name;
}
