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
