using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A character uses a skill. What the skill does and shows is the business of its <see cref="SkillScenario"/>; here the character turns,
/// and his weapon learns of it.
/// </summary>
public class SkillAction : CharacterAction, IStopAngerAction
{
    Weapon? weapon;

    /// <summary>None when the skill isn't in the match.</summary>
    public SkillScenario? mySkillScenario { get; set; }

    SkillActionEntity mySkillActionEntity => (SkillActionEntity)myEntity;

    /// <summary>0 for a skill that isn't in the match.</summary>
    public int GetSkillID() => mySkillScenario?.GetSkillID() ?? 0;
    public bool GetStopAnger() => mySkillScenario?.mySkillEntity?.SkillInfo.StopAnger == true;

    protected override void StartImpl()
    {
        var character = myCharacter!;
        mySkillScenario = Find<SkillScenario>(mySkillActionEntity.SkillId);
        weapon = Find<Weapon>(mySkillActionEntity.WeaponId);
        weapon?.OnSkillStart(this);
        character.myMoveAgent.Turn(Space.ToDirection(mySkillActionEntity.Rot), -1);
        if (myActionAgent.IsRebuilding || mySkillScenario?.mySkillEntity?.SkillInfo is not { } info) return;
        if (info.UseGlobalCharacterSoundTrigger)
            TriggerManager.Play(TriggerManager.Instance?.myGlobalSkillCharacterSoundTrigger, character.Obj);
        var rests = !mySkillActionEntity.IsByWeapon && character.GetCdRemain(info.ClassId) > 0;
        if (rests) character.FireCd(info.ClassId, character.GetCd(info.ClassId));
    }

    protected override void UpdateImpl() => myShouldEnd |= mySkillScenario?.myActionEnd != false;

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (mySkillScenario is { myActionEnd: false } skill)
        {
            // Frames and the clock of the match don't end at the same moment.
            if (HasExpired) skill.myActionEnd = true;
            else skill.NotifyEnd(0, isBreak: true);
        }
        if (weapon.IsAlive())
        {
            if (weapon.myWeaponEntity is { IsInCd: true } entity) weapon.FireCd(entity.Cd);
            weapon.OnSkillEnd(this);
        }
        // Who ends it by a turn has turned already.
        if (nextAction?.myType != MyActionType.Turn) myCharacter!.myMoveAgent.UpdateRotation();
    }
}

/// <summary>A region does what it does: as long as it runs, its type excludes others.</summary>
public class MatterRegionSkillAction : BaseAction;
