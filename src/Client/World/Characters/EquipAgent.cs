using Engine;

namespace Client;

/// <summary>The weapons and accessories of a character. Actions change them, and this component announces the changes.</summary>
public sealed class EquipAgent : Component
{
    readonly List<Accessory> wornAccessories = [];
    Weapon? _myWeapon, _mySpareWeapon;

    public MyCharacter myCharacter;

    /// <summary>Raised with the character, the old weapon and the new weapon.</summary>
    public event Action<MyCharacter, Weapon?, Weapon?>? OnWeaponUpdated, OnSpareWeaponUpdated;
    public event Action<MyCharacter>? OnWeaponThrowed;

    /// <summary>The weapon in the character's hand.</summary>
    public Weapon? myWeapon
    {
        get => _myWeapon.OrNull();
        set
        {
            if (_myWeapon.OrNull() == value) return;
            var old = _myWeapon;
            _myWeapon = value;
            FireWeaponUpdated(old, value);
        }
    }

    /// <summary>The weapon that the character has put away.</summary>
    public Weapon? mySpareWeapon
    {
        get => _mySpareWeapon.OrNull();
        set
        {
            if (_mySpareWeapon.OrNull() == value) return;
            var old = _mySpareWeapon;
            _mySpareWeapon = value;
            FireSpareWeaponUpdated(old, value);
        }
    }

    public void AddAccessory(Accessory accessory) => wornAccessories.Add(accessory);
    public void RemoveAccessory(Accessory accessory) => wornAccessories.Remove(accessory);

    /// <summary>In the order in which they were put on.</summary>
    public List<Accessory> GetAllAccessory() => [.. wornAccessories];

    // If a listener fails, the character must still get the weapon.
    public void FireWeaponUpdated(Weapon? old, Weapon? weapon) =>
        SafeInvoke.Raise(OnWeaponUpdated, listener => listener(myCharacter, old, weapon));

    public void FireSpareWeaponUpdated(Weapon? old, Weapon? weapon) =>
        SafeInvoke.Raise(OnSpareWeaponUpdated, listener => listener(myCharacter, old, weapon));

    public void FireWeaponThrowed() => OnWeaponThrowed?.Invoke(myCharacter);

    /// <summary>Does nothing, because the actions that hold the weapons release them automatically.</summary>
    public void OnRemove() { }
}
