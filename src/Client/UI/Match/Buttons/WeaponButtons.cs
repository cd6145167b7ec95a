using Engine;

namespace Client;

/// <summary>The attack button: what is in the hand, whether it can be used, and what is left in it.</summary>
public sealed class WeaponSkillBtn : EquipmentUI
{
    public WeaponSkillStatusImage? myStatusImage;
    public CDImage? myCDImage;
    public BulletUIMsg? myBulletUI;
    public EnegyUIMsg? myEnegyUI;

    /// <summary>Shown while the hands are empty.</summary>
    public SceneObject? myAttackImage;

    protected override void Show(Weapon? weapon)
    {
        myAttackImage?.Active = weapon == null;
        myStatusImage?.Init(weapon);
        myCDImage?.Init(weapon);
        myBulletUI?.Init(weapon);
        myEnegyUI?.Init(weapon);
    }
}

/// <summary>The attack button while a weapon is aimed.</summary>
public sealed class WeaponAimSkillBtn : EquipmentUI
{
    public WeaponSkillStatusImage myStatusImage;
    public CDImage? myCDImage;
    public BulletUIMsg? myBulletUI;

    protected override void Show(Weapon? weapon)
    {
        myStatusImage.Init(weapon as WeaponAim);
        if (weapon is not WeaponAim) return;
        myBulletUI?.Init(weapon);
        myCDImage?.Init(weapon);
    }
}

/// <summary>The button of the weapon put away.</summary>
public sealed class SpareWeaponSkillBtn : EquipmentUI
{
    public CDImage? myCDImage;
    public BulletUIMsg? myBulletUI;

    /// <summary>Shown while there is none.</summary>
    public SceneObject? myEmptyImage;

    protected override bool ShowsSpareWeapon => true;

    protected override void Show(Weapon? weapon)
    {
        myEmptyImage?.Active = weapon == null;
        myCDImage?.Init(weapon);
        myBulletUI?.Init(weapon);
    }
}

/// <summary>Picks up with empty hands and throws with full ones.</summary>
public sealed class ThrowBtn : EquipmentUI
{
    public SceneObject myThrowObj, myPickObj;

    protected override void Show(Weapon? weapon) => (myThrowObj.Active, myPickObj.Active) = (weapon != null, weapon == null);
}
