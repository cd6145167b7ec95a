#pragma warning disable CS0067 // Only other programs raise the events.

namespace Common;

public sealed partial class Player
{
    /// <summary>Raised with the class of the weapon.</summary>
    public event Action<int>? OnWeaponActive, OnWeaponEquip, OnWeaponTakeoff;
}
