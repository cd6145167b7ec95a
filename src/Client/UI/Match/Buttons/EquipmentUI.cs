using Engine;

namespace Client;

/// <summary>Base class for elements that show the weapon held by the local player's character, or its spare weapon.</summary>
public abstract class EquipmentUI : GameUIBase
{
    protected virtual bool ShowsSpareWeapon => false;

    /// <param name="weapon">Null if the character has no such weapon, or if there is no character.</param>
    protected abstract void Show(Weapon? weapon);

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        this.StopListening(previous?.myEquipAgent);
        var equip = current?.myEquipAgent;
        var eventName = ShowsSpareWeapon ? nameof(equip.OnSpareWeaponUpdated) : nameof(equip.OnWeaponUpdated);
        if (equip != null) this.Listen(equip, eventName, HandleOnWeaponUpdated);
        Show(ShowsSpareWeapon ? equip?.mySpareWeapon : equip?.myWeapon);
    }

    protected virtual void HandleOnWeaponUpdated(MyCharacter character, Weapon? before, Weapon? weapon) => Show(weapon);
}

/// <summary>The icon of the held weapon.</summary>
public class WeaponIcon : EquipmentUI
{
    public Image myImage;

    /// <summary>A button that is created during a match is drawn before it receives the weapon, so the image is hidden at first.</summary>
    protected override void WhenCreated() => myImage.Enabled = false;

    protected override void Show(Weapon? weapon)
    {
        myImage.Enabled = weapon != null;
        if (weapon != null) myImage.Sprite = Resources.Find<Sprite>(weapon.myWeaponEntity!.WeaponInfo.GameIcon);
    }
}

public sealed class SpareWeaponIcon : WeaponIcon
{
    protected override bool ShowsSpareWeapon => true;
}
