using Engine;

namespace Client;

/// <summary>
/// The small world behind an element that shows a model: it stands far from everything else, so that no other camera sees it and it throws
/// no shadow on the ground of the scene. It is turned with the scene's light, so that the sun stands behind whoever looks.
/// </summary>
public sealed class ModelStage : Component
{
    /// <summary>Where the first stage stands, and how far apart they are.</summary>
    const float First = 1000, Spacing = 40;

    static readonly List<ModelStage?> stages = [];

    protected override void WhenEnabled()
    {
        var place = stages.IndexOf(null);
        if (place < 0)
        {
            place = stages.Count;
            stages.Add(null);
        }
        stages[place] = this;
        Obj.LocalPosition = new(0, 0, First + place * Spacing);
        Obj.LocalAngles = new(0, (Scenes.Find<WorldLight>()?.Obj.Angles.Y ?? 0) - 180, 0);
    }

    protected override void WhenDisabled() => stages[stages.IndexOf(this)] = null;
}
