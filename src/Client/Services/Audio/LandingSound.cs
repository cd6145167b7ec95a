using System.Collections;
using Engine;

namespace Client;

/// <summary>Is heard when a weapon comes to lie on the ground, but not for those that lay there from the start.</summary>
public sealed class LandingSound : Component
{
    public Weapon myWeapon;
    public AudioSource myAudioSource;

    protected override void WhenCreated() => this.Listen(myWeapon.myActionAgent, nameof(ActionAgent.OnActionEnd), ActionEndHandler);

    void ActionEndHandler(SceneObject obj, BaseAction? action, bool isBreak) => Run(Fall());

    /// <summary>One hand may have passed it on to the next, or it is gone: that is known after all messages of the frame.</summary>
    IEnumerator Fall()
    {
        yield return null;
        if (myWeapon.myActionAgent.IsCurrentIdle && !myWeapon.myDestroying) myAudioSource.Play();
    }
}
