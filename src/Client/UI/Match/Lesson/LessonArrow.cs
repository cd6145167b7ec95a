using Engine;

namespace Client;

/// <summary>Stands over what a beginner is meant to look at. There can be several.</summary>
public sealed class LessonArrow : Component
{
    static readonly List<LessonArrow> all = [];

    /// <summary>That of the last step.</summary>
    public static SceneObject? Latest => all.LastOrDefault()?.Obj;

    protected override void WhenEnabled() => all.Add(this);
    protected override void WhenDisabled() => all.Remove(this);
}
