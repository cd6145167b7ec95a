using Engine;

namespace Client;

/// <summary>The appearances that a body can take on, for authoring tools.</summary>
public sealed class ModelSkin : Component
{
    public List<SkinMeterial> Skins = [];
}

public sealed record SkinMeterial
{
    public ModelData? Mesh;
    public List<Material> Materials = [];
}
