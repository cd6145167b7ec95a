using Engine;

namespace Client;

/// <summary>The attack button. It shows the held weapon, its cooldown, and its remaining bullets or energy.</summary>
public sealed class WeaponSkillBtn : EquipmentUI
{
    public WeaponSkillStatusImage? myStatusImage;
    public CDImage? myCDImage;
    public BulletUIMsg? myBulletUI;
    public EnegyUIMsg? myEnegyUI;

    /// <summary>Shown while the character holds no weapon.</summary>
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

/// <summary>The attack button while a long-range weapon is aimed.</summary>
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

/// <summary>The button that throws the held weapon, or picks one up if the character holds none.</summary>
public sealed class ThrowBtn : EquipmentUI
{
    public SceneObject myThrowObj, myPickObj;

    protected override void Show(Weapon? weapon) => (myThrowObj.Active, myPickObj.Active) = (weapon != null, weapon == null);
}
