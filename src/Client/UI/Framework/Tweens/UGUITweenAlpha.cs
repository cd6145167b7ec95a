using Engine;

namespace Client;

/// <summary>
/// Tween of the opacity of a <see cref="Group"/>, an <see cref="Element"/> or a <see cref="WorldText"/>: the first one of these types, in
/// this order, on the object or its descendants.
/// </summary>
public sealed class UGUITweenAlpha : UGUIValueTweener<float>
{
    Group? group;
    Element? element;
    WorldText? words;

    public UGUITweenAlpha() => (from, to) = (1, 1);

    public override float value
    {
        get
        {
            if (!Find()) return 0;
            return group?.Opacity ?? element?.Colour.A ?? words!.Colour.A;
        }
        set
        {
            if (!Find()) return;
            if (group != null) group.Opacity = value;
            else if (element != null) element.Colour = element.Colour.WithAlpha(value);
            else words!.Colour = words.Colour.WithAlpha(value);
        }
    }

    bool Find()
    {
        if (group.IsAlive() || element.IsAlive() || words.IsAlive()) return true;
        group = Obj.FindInChildren<Group>();
        element = group == null ? Obj.FindInChildren<Element>() : null;
        words = group == null && element == null ? Obj.FindInChildren<WorldText>() : null;
        return group != null || element != null || words != null;
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = float.Lerp(from, to, Math.Clamp(factor, 0, 1));

    public static UGUITweenAlpha Begin(SceneObject go, float duration, float alpha) => Begin<UGUITweenAlpha>(go, duration, alpha);
}
