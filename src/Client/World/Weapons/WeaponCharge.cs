/*
 * Treats a lack of energy as a cooldown, and stores each energy update together with its time.
 */
using Common;

namespace Client;

/// <summary>A weapon that uses up energy, which recharges automatically.</summary>
public sealed class WeaponCharge : Weapon
{
    public MyWeaponChargeInfo myChargeInfo;

    public event Action<Weapon>? OnEnegyUpdate;

    public override int myClassId => myChargeInfo.ClassId;
    public WeaponChargeEntity? myWeaponChargeEntity => myEntity as WeaponChargeEntity;

    /// <summary>
    /// Energy equal to the skill's cost is enough; without a charge entity, only the base cooldown
    /// counts.
    /// </summary>
    public override bool IsInCd() =>
        base.IsInCd() || myWeaponChargeEntity is { } entity && entity.CalcEnegy() < entity.ChargeInfo.SkillEnegy;

    public void UpdateEnegy(int enegy)
    {
        // Both values are set before the event, so its handlers see a matching pair.
        var entity = myWeaponChargeEntity!;
        (entity.Enegy, entity.EnegyUpdateTime) = (enegy, TimeManager.Instance.GetTime());
        OnEnegyUpdate?.Invoke(this);
    }
}
