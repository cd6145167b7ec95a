using Engine;

namespace Client;

/// <summary>Gives an element the sounds of a shared template, so that many sound alike.</summary>
static class ElementSoundExtensions
{
    /// <summary>The element's own sound takes the template's clip and is added if need be; where the template has none, it goes.</summary>
    public static T? CopyFrom<T>(this T? own, SceneObject template, SceneObject to) where T : ElementSound, new()
    {
        if (template.Get<T>() is not { } shared)
        {
            own.OrNull()?.Destroy();
            return null;
        }
        own = own.OrNull() ?? to.Add<T>();
        own.myClip = shared.myClip;
        return own;
    }
}
