/*
 * Stores energy as an amount plus the time it was valid, so CalcEnegy derives the current value on
 * demand; set both fields together, as Refill does. With Enegy 20, recovery 5 and 4 elapsed
 * seconds it returns 40, capped at MaxEnegy.
 */
namespace Common;

public class WeaponChargeEntity : WeaponEntity
{
    public long EnegyUpdateTime;
    /// <summary>The energy at EnegyUpdateTime. It has been regenerating since then.</summary>
    public int Enegy;

    public WeaponChargeInfo ChargeInfo => (WeaponChargeInfo)Info;

    public override void Refill()
    {
        base.Refill();
        (Enegy, EnegyUpdateTime) = (ChargeInfo.MaxEnegy, TimeManager.Instance.GetTime());
    }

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
