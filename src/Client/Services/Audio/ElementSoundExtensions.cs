using Engine;

namespace Client;

/// <summary>Copies UI sounds from a shared template, so that many elements sound alike.</summary>
static class ElementSoundExtensions
{
    /// <summary>
    /// Gives an element the same clip as the template, and adds the sound component if it is missing. If the template has no such sound,
    /// the element's sound is removed.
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
