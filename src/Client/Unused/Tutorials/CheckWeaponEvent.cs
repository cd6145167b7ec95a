namespace Client;

/// <summary>Fires if the player's character has the weapon when the event starts waiting. Getting it later doesn't count.</summary>
public sealed class CheckWeaponEvent : HeldWeaponEvent
{
    protected override void StartImpl()
    {
        if (IsHeld()) Fire();
    }
}
