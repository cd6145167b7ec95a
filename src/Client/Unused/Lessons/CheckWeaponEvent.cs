namespace Client;

/// <summary>The own character has a weapon at the moment at which the lesson asks. Later it doesn't count.</summary>
public sealed class CheckWeaponEvent : HeldWeaponEvent
{
    protected override void StartImpl()
    {
        if (IsHeld()) Fire();
    }
}
