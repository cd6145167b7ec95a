using Engine;

namespace Client;

/// <summary>Lets many elements share one effect: what a template's root carries is built anew on the element.</summary>
static class TweenerExtensions
{
    /// <summary>Adds a tween of the same kind and with the same settings to an object.</summary>
    public static T CopyOnto<T>(this T tweener, SceneObject go) where T : UGUITweener
    {
        var copy = (T)go.Add(tweener.GetType());
        tweener.CopyTo(copy);
        return copy;
    }

    public static void DestroyWith(this Component? effect, IEnumerable<UGUITweener?> tweeners)
    {
        if (!effect.IsAlive()) return;
        foreach (var tweener in tweeners) tweener.OrNull()?.Destroy();
        effect.Destroy();
    }
}
