/*
 * Keeps the weapon's state as a WeaponSyringeFull action on the syringe itself: OnHit starts it,
 * PayCost stops it, and GetSkillId picks attack, cure or self-cure by whether it is there.
 */
using Common;

namespace Server;

/// <summary>A pump that draws from an enemy, then heals a wounded friend nearby, or else its holder.</summary>
sealed class SyringeUse(Match match, WeaponSyringeEntity syringe) : WeaponUse(match, syringe)
{
    ActionEntity? FullAction => syringe.ActionHandler!.Actions.Find(action => action!.ActionType == MyActionType.WeaponSyringeFull);

    public override int GetSkillId(CharacterEntity holder)
    {
        if (FullAction == null) return syringe.SyringeInfo.SyringeAttackSkillId;
        return IsWoundedFriendNear(holder) ? syringe.SyringeInfo.SyringeCureSkillId : syringe.SyringeInfo.SyringeCureSelfSkillID;
    }

    public override void PayCost(SkillCast cast)
    {
        // Costs are paid at the first step, so a cure interrupted after that has still used up the
        // filling.
        if (FullAction is { } full) Match.Actions.Stop(syringe, full);
    }

    public override void OnHit(SkillCast cast, CharacterEntity target)
    {
        // PayCost has emptied the syringe before a cure could hit, so only the skill check stops
        // that hit from refilling it. The second check keeps an attack that hits two toys from
        // filling it twice.
        if (cast.Info.ClassId != syringe.SyringeInfo.SyringeAttackSkillId || FullAction != null) return;
        Match.Actions.Start(syringe, new StatusActionEntity
        {
            ActionType = MyActionType.WeaponSyringeFull, Time = -1, EffectID = syringe.SyringeInfo.SyringeFullEffectId,
        });
    }

    bool IsWoundedFriendNear(CharacterEntity holder)
    {
        // Without a cure skill the reach is 0, so a friend even 0.1 away doesn't count and the
        // holder is healed.
        var reach = SkillInfo.Find(syringe.SyringeInfo.SyringeCureSkillId)?.MaxRange ?? 0;
        return Match.GetTeammates(holder).Any(friend => friend.Health < CharacterEntity.FullHp && friend.DistanceTo(holder) <= reach);
    }
}
