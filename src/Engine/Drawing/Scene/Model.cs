using Base;

namespace Engine;

/// <summary>
/// A component that shows a model file. Its nodes become objects below this one that templates and code can refer to, for example to
/// attach something to a bone or to rotate a part.
/// </summary>
public sealed class Model : Component, INodeSource
{
    public ModelData? File;

    /// <summary>Another file with clips for this model, for models that share a skeleton.</summary>
    public ModelData? Clips;

    /// <summary>Replaces all materials that the file names.</summary>
    public Material? Material;

    /// <summary>Whether the model has an outline. If null, only its meshes with bones have one.</summary>
    public bool? Outline;

    public bool Shadow = true;
    public Colour Colour = Colour.White;

    /// <summary>The object of each node, in the order of <see cref="ModelData.Nodes"/>.</summary>
    public SceneObject[] Nodes = [];

    /// <summary>Returns a clip by name, ready to be played by this model, or null if neither file has it.</summary>
    public BoundClip? FindClip(string name)
    {
        var clip = File?.Clips.GetValueOrDefault(name) ?? Clips?.Clips.GetValueOrDefault(name);
        return clip == null ? null : File?.Bind(clip);
    }

    /// <summary>Applies a pose to all nodes.</summary>
    public void Apply(Pose pose)
    {
        for (var i = 0; i < Nodes.Length; i++)
        {
            var node = Nodes[i];
            if (node == Obj) continue;
            node.LocalPosition = pose.Positions[i];
            node.LocalRotation = pose.Rotations[i];
            node.LocalScale = pose.Scales[i];
        }
    }

    /// <summary>Replaces the model that is shown.</summary>
    public void Show(ModelData? file)
    {
        foreach (var renderer in Obj.GetAll<MeshRenderer>().ToArray()) renderer.Destroy();
        // Destroy them immediately, so that names refer to the new nodes.
        foreach (var node in Nodes)
            if (node != Obj) node.DestroyNow();
        (File, Nodes) = (file, []);
        AddNodes();
    }

    void INodeSource.AddNodes() => AddNodes();

    void AddNodes()
    {
        if (File is not { } file) return;
        // Put a single mesh directly on this object, unless it has a transformation of its own.
        if (file.IsSingleMesh)
        {
            Nodes = [Obj];
            AddRenderer(Obj, file.Nodes[0]);
            return;
        }
        Nodes = new SceneObject[file.Nodes.Count];
        for (var i = 0; i < Nodes.Length; i++)
        {
            var node = file.Nodes[i];
            Nodes[i] = new SceneObject(node.Name, node.Parent < 0 ? Obj : Nodes[node.Parent])
            {
                LocalPosition = file.RestPose.Positions[i],
                LocalRotation = file.RestPose.Rotations[i],
                LocalScale = file.RestPose.Scales[i],
            };
        }
        for (var i = 0; i < Nodes.Length; i++) AddRenderer(Nodes[i], file.Nodes[i]);
    }

    void AddRenderer(SceneObject obj, ModelNode node)
    {
        if (node.Mesh == null) return;
        var renderer = node.Skin == null ? obj.Add<MeshRenderer>() : obj.Add<SkinnedMeshRenderer>();
        renderer.Mesh = node.Mesh;
        renderer.SharedMaterials =
            Material != null ? [Material] : [.. node.Mesh.Parts.Select(part => Engine.Material.ForModel(part.Material))];
        renderer.Outline = Outline ?? node.Skin != null;
        renderer.CastsShadow = Shadow;
        renderer.Colour = Colour;
        if (renderer is not SkinnedMeshRenderer skinned) return;
        skinned.Bones = [.. node.Skin!.Joints.Select(joint => Nodes[joint])];
        skinned.InverseBindMatrices = node.Skin.InverseBindMatrices;
    }
}
