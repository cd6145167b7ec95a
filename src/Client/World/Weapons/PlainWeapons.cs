using Common;

namespace Client;

// Weapons that add little to what all can do.

/// <summary>Only hits and is thrown.</summary>
public sealed class WeaponNormal : Weapon
{
    public MyWeaponInfo myWeaponInfo;

    public override int myClassId => myWeaponInfo.ClassId;
}

/// <summary>Each blow that follows soon is another one.</summary>
public sealed class WeaponCombo : Weapon
{
    public MyWeaponComboInfo myWeaponInfo;

    public override int myClassId => myWeaponInfo.ClassId;
}

/// <summary>Takes from one and gives to another.</summary>
public sealed class WeaponSyringe : Weapon
{
    public MyWeaponSyringeInfo mySyringeInfo;

    public override int myClassId => mySyringeInfo.ClassId;
    public WeaponSyringeEntity? myWeaponSyringeEntity => myEntity as WeaponSyringeEntity;

    /// <summary>What is full cures.</summary>
    public override int GetAttackSkill()
    {
        var isFull = myActionAgent.IsCurrentActionType(MyActionType.WeaponSyringeFull);
        return isFull ? myWeaponSyringeEntity!.SyringeInfo.SyringeCureSkillId : base.GetAttackSkill();
    }

    public override void Reset() => AnimatorSetBool("full", false);
}

/// <summary>Uses up its energy, which comes back by itself.</summary>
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
