namespace Client;

/// <summary>A tween between two values of one type.</summary>
public abstract class UGUIValueTweener<T> : UGUITweener where T : struct
{
    public T from, to;

    /// <summary>What the element shows at present.</summary>
    public abstract T value { get; set; }

    public override void SetStartToCurrentValue() => from = value;
    public override void SetEndToCurrentValue() => to = value;
    public override void SetCurrentValueToStart() => value = from;
    public override void SetCurrentValueToEnd() => value = to;

    public override void CopyTo(UGUITweener target)
    {
        base.CopyTo(target);
        var twin = (UGUIValueTweener<T>)target;
        (twin.from, twin.to) = (from, to);
    }

    /// <summary>Starts a tween of a kind from the element's present value.</summary>
    protected static TTween Begin<TTween>(Engine.SceneObject go, float duration, T to) where TTween : UGUIValueTweener<T>, new()
    {
        var tween = Begin<TTween>(go, duration);
        (tween.from, tween.to) = (tween.value, to);
        tween.FinishIfInstant();
        return tween;
    }
}
