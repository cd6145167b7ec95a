using Engine;

namespace Client;

/// <summary>Copies UI sounds from a shared template, so that many elements sound alike.</summary>
static class ElementSoundExtensions
{
    /// <summary>
    /// Copies the clip of the template's sound to the element's own sound, which is added if it is missing. If the template has no such
    /// sound, the element's own one is removed.
    /// </summary>
    public static T? CopyFrom<T>(this T? sound, SceneObject template, SceneObject target) where T : ElementSound, new()
    {
        if (template.Get<T>() is not { } templateSound)
        {
            sound.OrNull()?.Destroy();
            return null;
        }
        sound = sound.OrNull() ?? target.Add<T>();
        sound.myClip = templateSound.myClip;
        return sound;
    }
}
