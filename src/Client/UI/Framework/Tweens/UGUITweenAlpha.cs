using Engine;

namespace Client;

/// <summary>
/// Tween of an object's opacity. It changes the first <see cref="Group"/> on the object or its descendants, otherwise the first
/// <see cref="Element"/>, otherwise the first <see cref="WorldText"/>.
/// </summary>
public sealed class UGUITweenAlpha : UGUIValueTweener<float>
{
    Group? group;
    Element? element;
    WorldText? worldText;

    public UGUITweenAlpha() => (from, to) = (1, 1);

    public override float value
    {
        get
        {
            if (!TryFindTarget()) return 0;
            return group?.Opacity ?? element?.Colour.A ?? worldText!.Colour.A;
        }
        set
        {
            if (!TryFindTarget()) return;
            if (group != null) group.Opacity = value;
            else if (element != null) element.Colour = element.Colour.WithAlpha(value);
            else worldText!.Colour = worldText.Colour.WithAlpha(value);
        }
    }

    /// <summary>The same as <see cref="value"/>.</summary>
    public float alpha { get => value; set => this.value = value; }

    bool TryFindTarget()
    {
        if (group.IsAlive() || element.IsAlive() || worldText.IsAlive()) return true;
        group = Obj.FindInChildren<Group>();
        element = group == null ? Obj.FindInChildren<Element>() : null;
        worldText = group == null && element == null ? Obj.FindInChildren<WorldText>() : null;
        return group != null || element != null || worldText != null;
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = float.Lerp(from, to, Math.Clamp(factor, 0, 1));

    public static UGUITweenAlpha Begin(SceneObject go, float duration, float alpha) => Begin<UGUITweenAlpha>(go, duration, alpha);
}
