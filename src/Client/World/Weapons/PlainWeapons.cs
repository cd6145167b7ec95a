using Common;

namespace Client;

// Weapons with little behaviour of their own.

/// <summary>A weapon that can only hit and be thrown.</summary>
public sealed class WeaponNormal : Weapon
{
    public MyWeaponInfo myWeaponInfo;

    public override int myClassId => myWeaponInfo.ClassId;
}

/// <summary>A weapon with combos: attacks in quick succession differ from each other.</summary>
public sealed class WeaponCombo : Weapon
{
    public MyWeaponComboInfo myWeaponInfo;

    public override int myClassId => myWeaponInfo.ClassId;
}

/// <summary>A syringe that is filled by an attack and can then cure.</summary>
public sealed class WeaponSyringe : Weapon
{
    public MyWeaponSyringeInfo mySyringeInfo;

    public override int myClassId => mySyringeInfo.ClassId;
    public WeaponSyringeEntity? myWeaponSyringeEntity => myEntity as WeaponSyringeEntity;

    /// <summary>A full syringe cures instead of attacking.</summary>
    public override int GetAttackSkill()
    {
        var isFull = myActionAgent.IsCurrentActionType(MyActionType.WeaponSyringeFull);
        return isFull ? myWeaponSyringeEntity!.SyringeInfo.SyringeCureSkillId : base.GetAttackSkill();
    }

    public override void Reset() => AnimatorSetBool("full", false);
}

/// <summary>A weapon that uses up energy, which recharges automatically.</summary>
public sealed class WeaponCharge : Weapon
{
    public MyWeaponChargeInfo myChargeInfo;

    public event Action<Weapon>? OnEnegyUpdate;

    public override int myClassId => myChargeInfo.ClassId;
    public WeaponChargeEntity? myWeaponChargeEntity => myEntity as WeaponChargeEntity;

    public override bool IsInCd() =>
        base.IsInCd() || myWeaponChargeEntity is { } entity && entity.CalcEnegy() < entity.ChargeInfo.SkillEnegy;

    public void UpdateEnegy(int enegy)
    {
        var entity = myWeaponChargeEntity!;
        (entity.Enegy, entity.EnegyUpdateTime) = (enegy, TimeManager.Instance.GetTime());
        OnEnegyUpdate?.Invoke(this);
    }
}
