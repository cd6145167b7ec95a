namespace Common;

public class WeaponWithBulletEntity : WeaponEntity
{
    /// <summary>Bullets left.</summary>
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
    /// <summary>What it still bears.</summary>
    public override int Health
    {
        get
        {
            if (WeaponInfo.Quality <= 0) return 0;
            return Math.Clamp(Quality * CharacterEntity.FullHp / WeaponInfo.Quality, 0, CharacterEntity.FullHp);
        }
        set => Quality = value * WeaponInfo.Quality / CharacterEntity.FullHp;
    }

    /// <summary>A box of thicker cardboard bears more.</summary>
    public override Dictionary<PropType, int> BattleProps
    {
        get
        {
            var props = WeaponInfo.BattlePropDict;
            if (!KitPropDict.TryGetValue(PropType.KongJuBoxDurationScale, out var thicker)) return props;
            var most = Formula.GetProp(props, PropType.MaxHp) * (1 + Formula.Int2Float(thicker));
            return new(props) { [PropType.MaxHp] = (int)most };
        }
    }

    public WeaponBreakableInfo WeaponBreakableInfo => (WeaponBreakableInfo)Info;
}

/// <summary>Arrives as a <see cref="WeaponBreakableEntity"/>.</summary>
public class WeaponCoverEntity : WeaponBreakableEntity
{
    public WeaponCoverInfo WeaponCoverInfo => (WeaponCoverInfo)Info;
}

/// <summary>Arrives as a plain <see cref="WeaponEntity"/>.</summary>
public class WeaponClawEntity : WeaponEntity
{
    public float PreCatchTime;
}

public class WeaponChargeEntity : WeaponEntity
{
    /// <summary>The energy at a time; it has grown since.</summary>
    public long EnegyUpdateTime;
    public int Enegy;

    public WeaponChargeInfo ChargeInfo => (WeaponChargeInfo)Info;

    /// <summary>The energy now.</summary>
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
    /// <summary>The shield's durability when it was last damaged; it has been mended since.</summary>
    public int ShieldQuality;
    public long LastDamageTime;

    public WeaponShieldInfo ShieldInfo => (WeaponShieldInfo)Info;

    /// <param name="owner">The properties of whoever holds it, if somebody does.</param>
    public int MaxShieldQuality(Dictionary<PropType, int>? owner)
    {
        if (owner == null) return ShieldInfo.ShieldQuality;
        return ShieldInfo.ShieldQuality + Formula.GetProp(Formula.MergeKitProp(owner, KitPropDict), PropType.DunDefence);
    }

    /// <summary>What the shield bears now: it mends itself, and a broken one is whole again after its rest.</summary>
    public int CalcShieldQuality(Dictionary<PropType, int>? owner)
    {
        var most = MaxShieldQuality(owner);
        var seconds = TimeManager.Instance.CalcTimeElapsed(LastDamageTime);
        if (ShieldQuality <= 0) return seconds < ShieldInfo.BrokenCD ? 0 : most;
        return (int)Math.Min(most, ShieldQuality + seconds * ShieldInfo.RepairSpeedPerSecond);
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
