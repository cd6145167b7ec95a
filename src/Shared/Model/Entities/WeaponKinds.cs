namespace Common;

public class WeaponWithBulletEntity : WeaponEntity
{
    /// <summary>Remaining bullets.</summary>
    public int Bullet;

    public WeaponWithBulletInfo BulletInfo => (WeaponWithBulletInfo)Info;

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

public class WeaponBreakableEntity : WeaponEntity
{
    /// <summary>Remaining durability as a fraction of a new weapon's durability.</summary>
    public override int Health
    {
        get
        {
            if (WeaponInfo.Quality <= 0) return 0;
            return Math.Clamp(Quality * CharacterEntity.FullHp / WeaponInfo.Quality, 0, CharacterEntity.FullHp);
        }
        set => Quality = value * WeaponInfo.Quality / CharacterEntity.FullHp;
    }

    /// <summary>Includes the effect of the kit that makes cardboard boxes more durable.</summary>
    public override Dictionary<PropType, int> BattleProps
    {
        get
        {
            var props = WeaponInfo.BattlePropDict;
            if (!KitPropDict.TryGetValue(PropType.KongJuBoxDurationScale, out var durationScale)) return props;
            var maxHp = Formula.GetProp(props, PropType.MaxHp) * (1 + Formula.Int2Float(durationScale));
            return new(props) { [PropType.MaxHp] = (int)maxHp };
        }
    }

    public WeaponBreakableInfo WeaponBreakableInfo => (WeaponBreakableInfo)Info;
}

/// <summary>Clients receive it as a <see cref="WeaponBreakableEntity"/>.</summary>
public class WeaponCoverEntity : WeaponBreakableEntity
{
    public WeaponCoverInfo WeaponCoverInfo => (WeaponCoverInfo)Info;
}

/// <summary>Clients receive it as a plain <see cref="WeaponEntity"/>.</summary>
public class WeaponClawEntity : WeaponEntity
{
    public float PreCatchTime;
}

public class WeaponChargeEntity : WeaponEntity
{
    public long EnegyUpdateTime;
    /// <summary>The energy at EnegyUpdateTime. It has been regenerating since then.</summary>
    public int Enegy;

    public WeaponChargeInfo ChargeInfo => (WeaponChargeInfo)Info;

    /// <summary>Returns the current energy.</summary>
    public int CalcEnegy() => (int)Math.Min(ChargeInfo.MaxEnegy,
        Enegy + TimeManager.Instance.CalcTimeElapsed(EnegyUpdateTime) * ChargeInfo.EnegyRecoverSpd);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref EnegyUpdateTime);
        w.Int32(ref Enegy);
    }
}

public class WeaponComboEntity : WeaponEntity
{
    public WeaponComboInfo ComboInfo => (WeaponComboInfo)Info;

    public List<WeaponComboSkillInfo>? GetComboInfoList() => KitParamDict.TryGetValue(WeaponKitParamType.ComboSkill, out var skills)
        ? (List<WeaponComboSkillInfo>?)skills
        : ComboInfo.ComboSkill;
}

public class WeaponShieldEntity : WeaponEntity
{
    /// <summary>Durability of the shield at LastDamageTime. The shield has been repairing itself since then.</summary>
    public int ShieldQuality;
    public long LastDamageTime;

    public WeaponShieldInfo ShieldInfo => (WeaponShieldInfo)Info;

    /// <param name="ownerProps">Properties of the weapon's holder; null if there is none.</param>
    public int GetMaxShieldQuality(Dictionary<PropType, int>? ownerProps)
    {
        if (ownerProps == null) return ShieldInfo.ShieldQuality;
        return ShieldInfo.ShieldQuality + Formula.GetProp(Formula.MergeKitProp(ownerProps, KitPropDict), PropType.DunDefence);
    }

    /// <summary>
    /// Returns the current durability of the shield. It repairs itself gradually; a broken shield is fully restored after its cooldown.
    /// </summary>
    public int CalcShieldQuality(Dictionary<PropType, int>? ownerProps)
    {
        var max = GetMaxShieldQuality(ownerProps);
        var seconds = TimeManager.Instance.CalcTimeElapsed(LastDamageTime);
        if (ShieldQuality <= 0) return seconds < ShieldInfo.BrokenCD ? 0 : max;
        return (int)Math.Min(max, ShieldQuality + seconds * ShieldInfo.RepairSpeedPerSecond);
    }

    public void SetShieldQuality(int quality) => (ShieldQuality, LastDamageTime) = (quality, TimeManager.Instance.GetTime());

    public int GetShieldBrokenSkillId() => GetKitParam(WeaponKitParamType.ShieldBrokenSkill, 0);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ShieldQuality);
        w.Int64(ref LastDamageTime);
    }
}

public class WeaponSyringeEntity : WeaponEntity
{
    public WeaponSyringeInfo SyringeInfo => (WeaponSyringeInfo)Info;
}
