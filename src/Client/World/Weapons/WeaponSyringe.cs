using Common;

namespace Client;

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
