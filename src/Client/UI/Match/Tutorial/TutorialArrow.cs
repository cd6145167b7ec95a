using Engine;

namespace Client;

/// <summary>An arrow over something to which the tutorial draws attention. There can be several.</summary>
public sealed class TutorialArrow : Component
{
    static readonly List<TutorialArrow> visibleArrows = [];

    /// <summary>The arrow that appeared last, or null if there is none.</summary>
    public static SceneObject? Latest => visibleArrows.LastOrDefault()?.Obj;

    protected override void WhenEnabled() => visibleArrows.Add(this);
    protected override void WhenDisabled() => visibleArrows.Remove(this);
}
