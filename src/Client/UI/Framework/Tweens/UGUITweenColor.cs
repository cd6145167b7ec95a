/*
 * Blends linearly between two colours, alpha included, and looks its element up on first use.
 */
using Base;
using Engine;

namespace Client;

/// <summary>Tween of the colour of the first element on the object or its descendants.</summary>
public sealed class UGUITweenColor : UGUIValueTweener<Colour>
{
    Element? element;

    public UGUITweenColor() => (from, to) = (Colour.White, new(1, 0, 0));

    /// <summary>
    /// Searches again once the cached element has been destroyed.
    /// </summary>
    Element? Target => element = element.OrNull() ?? Obj.FindInChildren<Element>();

    public override Colour value
    {
        // Without an element, reading gives white and writing does nothing.
        get => Target?.Colour ?? Colour.White;
        set { if (Target is { } found) found.Colour = value; }
    }

    /// <summary>
    /// The clamp cuts off overshoot: a factor of 1.2 gives exactly the end colour.
    /// </summary>
    protected override void OnUpdate(float factor, bool isFinished) => value = Colour.Lerp(from, to, Math.Clamp(factor, 0, 1));

    public static UGUITweenColor Begin(SceneObject go, float duration, Colour colour) => Begin<UGUITweenColor>(go, duration, colour);
}
