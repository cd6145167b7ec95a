using System.Numerics;
using Common;

namespace Server;

/// <summary>A box. The first press puts it over the holder, the second makes the holder burst out.</summary>
sealed class BoxUse(Match match, WeaponEntity box) : WeaponUse(match, box)
{
    public override int Attack(CharacterEntity holder, int skill, Quaternion rot, Vector3? target = null)
    {
        if (IsOnCooldown) return ErrCode.SKILL_CD;
        // A toy that can't attack now can neither hide nor burst out.
        var coveredAction = holder.ActionHandler!.Find<CoveredActionEntity>();
        if (!MatchActions.CanStart(holder, MyActionType.MovableSkill, ending: coveredAction)) return ErrCode.ACTION_DISCARD;
        if (Weapon.ActionHandler!.Find<WeaponCoverActionEntity>() is { } cover)
        {
            Match.Actions.Stop(Weapon, cover);
            return base.Attack(holder, skill, rot, target);
        }
        var coverAction = new WeaponCoverActionEntity { CharacterId = holder.Id, Quality = Weapon.Quality };
        var isCovered = Match.Actions.StartAll((Weapon, coverAction), (holder, new CoveredActionEntity { WeaponId = Weapon.Id }));
        return isCovered ? 0 : ErrCode.ACTION_DISCARD;
    }
}
