using Engine;

namespace Client;

/// <summary>Helpers for effects that many elements share: the tweens of a template are copied to each element.</summary>
static class TweenerExtensions
{
    /// <summary>Adds a tween of the same type and with the same settings to an object.</summary>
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
