using Engine;

namespace Client;

/// <summary>Plays an effect when a character or a weapon appears in the match.</summary>
public sealed class AppearEffect : Component
{
    /// <summary>Null for the default effect of characters or weapons.</summary>
    public SceneObject? myAppearTrigger;

    public void Play()
    {
        var effects = TriggerManager.Instance;
        var defaultEffect = Obj.Get<Weapon>() != null ? effects?.myDefWeaponAppearTrigger : effects?.myDefCharacterAppearTrigger;
        TriggerManager.Play(myAppearTrigger ?? defaultEffect, Obj);
    }
}
