using Engine;

namespace Client;

/// <summary>What a character holds and wears. The actions that take and throw decide; this announces it.</summary>
public sealed class EquipAgent : Component
{
    readonly List<Accessory> worn = [];
    Weapon? _myWeapon, _mySpareWeapon;

    public MyCharacter myCharacter;

    /// <summary>These get the old and the new weapon.</summary>
    public event Action<MyCharacter, Weapon?, Weapon?>? OnWeaponUpdated, OnSpareWeaponUpdated;
    public event Action<MyCharacter>? OnWeaponThrowed;

    /// <summary>The weapon in the hand.</summary>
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

    /// <summary>The weapon put away.</summary>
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

    public void AddAccessory(Accessory accessory) => worn.Add(accessory);
    public void RemoveAccessory(Accessory accessory) => worn.Remove(accessory);

    /// <summary>In the order in which they were put on.</summary>
    public List<Accessory> GetAllAccessory() => [.. worn];

    // Who fails to hear of it shall not keep the weapon out of the hand.
    public void FireWeaponUpdated(Weapon? old, Weapon? weapon) =>
        SafeInvoke.Raise(OnWeaponUpdated, listener => listener(myCharacter, old, weapon));

    public void FireSpareWeaponUpdated(Weapon? old, Weapon? weapon) =>
        SafeInvoke.Raise(OnSpareWeaponUpdated, listener => listener(myCharacter, old, weapon));

    public void FireWeaponThrowed() => OnWeaponThrowed?.Invoke(myCharacter);

    /// <summary>The actions that hold the weapons let go of them by themselves.</summary>
    public void OnRemove() { }
}
