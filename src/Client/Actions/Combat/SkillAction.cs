using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The action of a character that uses a skill. The <see cref="SkillScenario"/> runs and shows the skill; this action turns the character
/// and notifies its weapon.
/// </summary>
public class SkillAction : CharacterAction, IStopAngerAction
{
    Weapon? weapon;

    /// <summary>Null if the skill isn't in the match.</summary>
    public SkillScenario? mySkillScenario { get; set; }

    SkillActionEntity mySkillActionEntity => (SkillActionEntity)myEntity;

    /// <summary>Returns 0 if the skill isn't in the match.</summary>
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
        var isCoolingDown = !mySkillActionEntity.IsByWeapon && character.GetCdRemain(info.ClassId) > 0;
        if (isCoolingDown) character.FireCd(info.ClassId, character.GetCd(info.ClassId));
    }

    protected override void UpdateImpl() => myShouldEnd |= mySkillScenario?.myActionEnd != false;

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (mySkillScenario is { myActionEnd: false } skill)
        {
            // The skill may expire by match time slightly before its last frame. That is a normal end, not an interruption.
            if (HasExpired) skill.myActionEnd = true;
            else skill.NotifyEnd(0, isBreak: true);
        }
        if (weapon.IsAlive())
        {
            if (weapon.myWeaponEntity is { IsInCd: true } entity) weapon.FireCd(entity.Cd);
            weapon.OnSkillEnd(this);
        }
        // Face the running direction again, unless a turn ended the skill.
        if (nextAction?.myType != MyActionType.Turn) myCharacter!.myMoveAgent.UpdateRotation();
    }
}

/// <summary>Has no visuals, because a region does the work. It only blocks conflicting actions while it runs.</summary>
public class MatterRegionSkillAction : BaseAction;
