using System.Collections;

namespace Client;

/// <summary>Fires as soon as the player's character has the weapon.</summary>
public sealed class WaitWeaponEvent : HeldWeaponEvent
{
    protected override void StartImpl() => Run(Watch());

    IEnumerator Watch()
    {
        while (!IsHeld()) yield return null;
        Fire();
    }
}
