using System.Collections;
using Engine;

namespace Client;

/// <summary>Plays a sound when a weapon comes to rest on the ground. Weapons that lie there from the start make no sound.</summary>
public sealed class LandingSound : Component
{
    public Weapon myWeapon;
    public AudioSource myAudioSource;

    protected override void WhenCreated() => this.Listen(myWeapon.myActionAgent, nameof(ActionAgent.OnActionEnd), ActionEndHandler);

    void ActionEndHandler(SceneObject obj, BaseAction? action, bool isBreak) => Run(PlayIfLanded());

    /// <summary>Waits one frame, because a later message of the same frame may hand the weapon to another character or remove it.</summary>
    IEnumerator PlayIfLanded()
    {
        yield return null;
        if (myWeapon.myActionAgent.IsCurrentIdle && !myWeapon.myDestroying) myAudioSource.Play();
    }
}
