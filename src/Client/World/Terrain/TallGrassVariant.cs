using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows what grows tall on the map of the match, where a template names the model of grass: foam, a shaggy rug. It belongs to a model or
/// to particles.
/// </summary>
public sealed class TallGrassVariant : Component
{
    /// <summary>What its model's name ends with: one of <see cref="GameMap.TallGrassSuffixes"/>.</summary>
    public string myState = "";

    protected override void WhenCreated()
    {
        var tall = MeManager.MainGame?.Info.Map?.TallGrassModel ?? GameMap.DefaultTallGrassModel;
        if (tall == GameMap.DefaultTallGrassModel || Resources.Find<ModelData>($"Map/{tall}{myState}") is not { } file) return;
        Obj.Get<Particles>()?.Model = file;
        foreach (var renderer in Obj.GetAll<MeshRenderer>()) renderer.Mesh = file.Nodes[0].Mesh;
    }
}
