using Engine;

namespace Client;

/// <summary>
/// Separate space for a 3D model that is shown in a window. It lies so far away that no other camera sees the model, and that the model
/// casts no shadow on the scene. It is rotated with the light of the scene, so that the sun is always behind the viewer.
/// </summary>
public sealed class ModelStage : Component
{
    /// <summary>Z position of the first stage, and distance between the stages.</summary>
    const float FirstPositionZ = 1000, Spacing = 40;

    static readonly List<ModelStage?> stages = [];

    protected override void WhenEnabled()
    {
        var index = stages.IndexOf(null);
        if (index < 0)
        {
            index = stages.Count;
            stages.Add(null);
        }
        stages[index] = this;
        Obj.LocalPosition = new(0, 0, FirstPositionZ + index * Spacing);
        Obj.LocalAngles = new(0, (Scenes.Find<WorldLight>()?.Obj.Angles.Y ?? 0) - 180, 0);
    }

    protected override void WhenDisabled() => stages[stages.IndexOf(this)] = null;
}
