namespace Client;

/// <summary>Base class for tweens between two values of the same type.</summary>
public abstract class UGUIValueTweener<T> : UGUITweener where T : struct
{
    public T from, to;

    /// <summary>The element's current value.</summary>
    public abstract T value { get; set; }

    public override void SetStartToCurrentValue() => from = value;
    public override void SetEndToCurrentValue() => to = value;
    public override void SetCurrentValueToStart() => value = from;
    public override void SetCurrentValueToEnd() => value = to;

    public override void CopyTo(UGUITweener target)
    {
        base.CopyTo(target);
        var copy = (UGUIValueTweener<T>)target;
        (copy.from, copy.to) = (from, to);
    }

    /// <summary>Starts a tween of the given type from the element's current value.</summary>
    protected static TTween Begin<TTween>(Engine.SceneObject go, float duration, T to) where TTween : UGUIValueTweener<T>, new()
    {
        var tween = Begin<TTween>(go, duration);
        (tween.from, tween.to) = (tween.value, to);
        tween.FinishIfInstant();
        return tween;
    }
}
