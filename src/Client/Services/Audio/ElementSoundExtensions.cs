using Engine;

namespace Client;

/// <summary>Copies UI sounds from a shared template, so that many elements sound alike.</summary>
static class ElementSoundExtensions
{
    /// <summary>
    /// Copies the clip of the template's sound to the element's own sound, which is added if it is missing. If the template has no such
    /// sound, the element's own one is removed.
    /// </summary>
    public static T? CopyFrom<T>(this T? own, SceneObject template, SceneObject to) where T : ElementSound, new()
    {
        if (template.Get<T>() is not { } templateSound)
        {
            own.OrNull()?.Destroy();
            return null;
        }
        own = own.OrNull() ?? to.Add<T>();
        own.myClip = templateSound.myClip;
        return own;
    }
}
