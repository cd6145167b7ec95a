/*
 * Follows the equipment of the current character. MeUpdate moves the subscriptions from the
 * previous character to the new one and redraws, and each weapon event redraws both models. This
 * component owns the models, so a redraw destroys the old one before it creates the next.
 */
using Engine;

namespace Client;

/// <summary>Shows models of the held and the spare weapon, each with its own camera.</summary>
public sealed class WeaponModelHandler : GameUIBase
{
    UIModel? myWeaponModel, mySpareWeaponModel;

    public Camera myWeaponCamera, mySpareWeaponCamera;

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        // Otherwise the previous character's equipment would go on replacing the models with its
        // own weapons.
        this.StopListening(previous?.myEquipAgent);
        if (current?.myEquipAgent is { } equip)
        {
            this.Listen(equip, nameof(equip.OnWeaponUpdated), () => Refresh(equip));
            this.Listen(equip, nameof(equip.OnSpareWeaponUpdated), () => Refresh(equip));
        }
        Refresh(current?.myEquipAgent);
    }

    void Refresh(EquipAgent? equip)
    {
        Refresh(ref myWeaponModel, equip?.myWeapon, myWeaponCamera);
        Refresh(ref mySpareWeaponModel, equip?.mySpareWeapon, mySpareWeaponCamera);
    }

    static void Refresh(ref UIModel? model, Weapon? weapon, Camera camera)
    {
        if (model.IsAlive()) model.Obj.Destroy();
        // Assigned even without a weapon, so that the field doesn't keep a destroyed model.
        model = weapon == null ? null : UIModelManager.Instance?.InstantiateModel(weapon.myClassId);
        model?.Attach(camera.Obj);
    }
}
