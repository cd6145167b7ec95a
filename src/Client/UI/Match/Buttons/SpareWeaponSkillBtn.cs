using Engine;

namespace Client;

/// <summary>The button that switches to the spare weapon.</summary>
public sealed class SpareWeaponSkillBtn : EquipmentUI
{
    public CDImage? myCDImage;
    public BulletUIMsg? myBulletUI;

    /// <summary>Shown while there is no spare weapon.</summary>
    public SceneObject? myEmptyImage;

    protected override bool ShowsSpareWeapon => true;

    protected override void Show(Weapon? weapon)
    {
        myEmptyImage?.Active = weapon == null;
        myCDImage?.Init(weapon);
        myBulletUI?.Init(weapon);
    }
}
