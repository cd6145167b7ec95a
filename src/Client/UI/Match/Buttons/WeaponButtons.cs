using Engine;

namespace Client;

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

/// <summary>The button that throws the held weapon, or picks one up if the character holds none.</summary>
public sealed class ThrowBtn : EquipmentUI
{
    public SceneObject myThrowObj, myPickObj;

    protected override void Show(Weapon? weapon) => (myThrowObj.Active, myPickObj.Active) = (weapon != null, weapon == null);
}
