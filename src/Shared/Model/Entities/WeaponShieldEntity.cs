namespace Common;

public class WeaponShieldEntity : WeaponEntity
{
    /// <summary>Durability of the shield at LastDamageTime. The shield has been repairing itself since then.</summary>
    public int ShieldQuality;
    public long LastDamageTime;

    public WeaponShieldInfo ShieldInfo => (WeaponShieldInfo)Info;

    public override void Refill()
    {
        base.Refill();
        SetShieldQuality(ShieldInfo.ShieldQuality);
    }

    /// <param name="ownerProps">Properties of the weapon's holder; null if there is none.</param>
    public int GetMaxShieldQuality(Dictionary<PropType, int>? ownerProps)
    {
        if (ownerProps == null) return ShieldInfo.ShieldQuality;
        return ShieldInfo.ShieldQuality + Formula.GetProp(Formula.MergeKitProp(ownerProps, KitPropDict), PropType.DunDefence);
    }

    /// <summary>Returns the current durability of the shield, which repairs itself gradually.</summary>
    public int CalcShieldQuality(Dictionary<PropType, int>? ownerProps)
    {
        var seconds = TimeManager.Instance.CalcTimeElapsed(LastDamageTime);
        return (int)Math.Min(GetMaxShieldQuality(ownerProps), ShieldQuality + seconds * ShieldInfo.RepairSpeedPerSecond);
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
