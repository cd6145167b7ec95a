using Common;

namespace Server;

/// <summary>A weapon with a combo: an attack that follows soon enough uses the next skill of the series.</summary>
sealed class ComboUse(Match match, WeaponComboEntity comboWeapon) : WeaponUse(match, comboWeapon)
{
    int nextIndex;
    long lastEndTime;
    bool isPaid;

    public override int GetSkillId(CharacterEntity holder)
    {
        if (comboWeapon.GetComboInfoList() is not { Count: > 0 } combo) return base.GetSkillId(holder);
        if (nextIndex >= combo.Count || nextIndex > 0 && Match.Scheduler.SecondsSince(lastEndTime) > combo[nextIndex].Time) nextIndex = 0;
        return combo[nextIndex].SkillId;
    }

    public override void PayCost(SkillCast cast) => isPaid = true;

    public override void OnEnded(SkillCast cast)
    {
        if (isPaid) nextIndex++;
        (lastEndTime, isPaid) = (Match.Scheduler.Now, false);
    }
}
