using Common;
using Engine;

namespace Client;

/// <summary>
/// Replaces the grass in a template with the material that the map uses instead, such as foam or a shaggy rug. Works for models and
/// particles.
/// </summary>
public sealed class TallGrassVariant : Component
{
    /// <summary>The suffix of the model's name, which is one of <see cref="GameMap.TallGrassSuffixes"/>.</summary>
    public string myState = "";

    protected override void WhenCreated()
    {
        var model = MeManager.MainGame?.Info.Map?.TallGrassModel ?? GameMap.DefaultTallGrassModel;
        if (model == GameMap.DefaultTallGrassModel || Resources.Find<ModelData>($"Map/{model}{myState}") is not { } data) return;
        Obj.Get<Particles>()?.Model = data;
        foreach (var renderer in Obj.GetAll<MeshRenderer>()) renderer.Mesh = data.Nodes[0].Mesh;
    }
}
