using Engine;

namespace Client;

/// <summary>
/// Separate space for a 3D model in a window, so far away that no other camera sees the model and its shadow doesn't reach the scene. It is
/// rotated with the light of the scene, so that the light always comes from behind the viewer.
/// </summary>
public sealed class ModelStage : Component
{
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
