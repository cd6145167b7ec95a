/*
 * Weapon kinds that differ from WeaponEntity mainly in the typed view they give of Info, whose
 * cast throws if the entity was created with settings of another class. Those with bullets also
 * refill and serialise a Bullet value.
 */
namespace Common;

public class WeaponWithBulletEntity : WeaponEntity
{
    /// <summary>Remaining bullets.</summary>
    public int Bullet;

    public WeaponWithBulletInfo BulletInfo => (WeaponWithBulletInfo)Info;

    public override void Refill()
    {
        base.Refill();
        // The full amount is one constant for all these weapons, not a capacity read from
        // BulletInfo.
        Bullet = Formula.FLOAT_SCALE;
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Bullet);
    }
}

public class WeaponGunEntity : WeaponWithBulletEntity
{
    public WeaponGunInfo GunInfo => (WeaponGunInfo)Info;
}

public class WeaponAimEntity : WeaponGunEntity
{
    public WeaponAimInfo AimInfo => (WeaponAimInfo)Info;
}

public class WeaponLinkEntity : WeaponWithBulletEntity
{
    public WeaponLinkInfo LinkInfo => (WeaponLinkInfo)Info;
}

[WrittenAsBase]
public class WeaponCoverEntity : WeaponBreakableEntity
{
    public WeaponCoverInfo WeaponCoverInfo => (WeaponCoverInfo)Info;
}

[WrittenAsBase]
public class WeaponClawEntity : WeaponEntity
{
    /// <summary>
    /// The inherited Fields doesn't write this value, so it isn't transferred with the entity.
    /// </summary>
    public float PreCatchTime;
}

public class WeaponComboEntity : WeaponEntity
{
    public WeaponComboInfo ComboInfo => (WeaponComboInfo)Info;

    /// <summary>
    /// A kit's list replaces the weapon's own list entirely, even if the kit's entry is null.
    /// </summary>
    public List<WeaponComboSkillInfo>? GetComboInfoList() => KitParamDict.TryGetValue(WeaponKitParamType.ComboSkill, out var skills)
        ? (List<WeaponComboSkillInfo>?)skills
        : ComboInfo.ComboSkill;
}

public class WeaponSyringeEntity : WeaponEntity
{
    public WeaponSyringeInfo SyringeInfo => (WeaponSyringeInfo)Info;
}
