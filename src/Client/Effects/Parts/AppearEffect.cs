using Engine;

namespace Client;

/// <summary>How a character or a weapon shows that it has come into the match.</summary>
public sealed class AppearEffect : Component
{
    /// <summary>None for what all characters or weapons show.</summary>
    public SceneObject? myAppearTrigger;

    public void Play()
    {
        var effects = TriggerManager.Instance;
        var usual = Obj.Get<Weapon>() != null ? effects?.myDefWeaponAppearTrigger : effects?.myDefCharacterAppearTrigger;
        TriggerManager.Play(myAppearTrigger ?? usual, Obj);
    }
}
