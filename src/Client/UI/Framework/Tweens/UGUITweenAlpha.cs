using Engine;

namespace Client;

/// <summary>Fades a group or an element: the object's own, else the first one below it.</summary>
public sealed class UGUITweenAlpha : UGUIValueTweener<float>
{
    Group? group;
    Element? element;

    public UGUITweenAlpha() => (from, to) = (1, 1);

    public override float value
    {
        get => Find() ? group?.Opacity ?? element!.Colour.A : 0;
        set
        {
            if (!Find()) return;
            if (group != null) group.Opacity = value;
            else element!.Colour = element.Colour.WithAlpha(value);
        }
    }

    bool Find()
    {
        if (group.IsAlive() || element.IsAlive()) return true;
        group = Obj.GetBelow<Group>();
        element = group == null ? Obj.GetBelow<Element>() : null;
        return group != null || element != null;
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = float.Lerp(from, to, Math.Clamp(factor, 0, 1));

    public static UGUITweenAlpha Begin(SceneObject go, float duration, float alpha) => Begin<UGUITweenAlpha>(go, duration, alpha);
}
