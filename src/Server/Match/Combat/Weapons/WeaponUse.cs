using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// What the button of a weapon does now, and what it costs the weapon. Each weapon has one of these as long as the match lasts, so that it
/// can keep what nobody else has to know.
/// </summary>
/// <remarks>
/// For whoever adds one: override what differs in a class SwapUse, and write "Use": "Swap" into the file of the weapon. Properties are
/// those of the cast: the kits are in them. What a use costs is paid when its first step is due, never at the press: stars may come before.
/// Who is taken elsewhere is brought there by <see cref="Movement.Teleport"/>.
/// </remarks>
class WeaponUse(Match match, WeaponEntity weapon)
{
    protected Match Match => match;
    protected WeaponEntity Weapon => weapon;

    public static WeaponUse For(Match match, WeaponEntity weapon) => weapon switch
    {
        { WeaponInfo.Use: { Length: > 0 } own } => (WeaponUse)Activator.CreateInstance(FindType(own)!, match, weapon)!,
        WeaponWithBulletEntity gun => new GunUse(match, gun),
        WeaponChargeEntity dryer => new ChargeUse(match, dryer),
        WeaponComboEntity fish => new ComboUse(match, fish),
        WeaponSyringeEntity pump => new SyringeUse(match, pump),
        WeaponShieldEntity lid => new ShieldUse(match, lid),
        _ => new WeaponUse(match, weapon),
    };

    /// <returns>None if there is no such class.</returns>
    public static Type? FindType(string use) => typeof(WeaponUse).Assembly.GetType($"{nameof(Server)}.{use}Use");

    /// <summary>The skill of the attack; 0 when all that is left is to throw it.</summary>
    public virtual int Skill(CharacterEntity holder) => weapon.GetSkillId();

    /// <summary>Whether the attack lasts as long as its button is held.</summary>
    public bool LastsWhileHeld(CharacterEntity holder) => SkillInfo.Find(Skill(holder)) is { IsSkillDown: true };

    public virtual bool IsOnCooldown => weapon.IsInCd;

    /// <param name="target">The place that was aimed at.</param>
    /// <returns>0, or the code that refuses it.</returns>
    public virtual int Attack(CharacterEntity holder, int skill, Quaternion look, Vector3? target = null) =>
        match.Skills.Start(holder, skill, look, target, weapon);

    /// <summary>The first that a use does is due.</summary>
    public virtual void PayCost(SkillCast cast) { }

    /// <summary>A use has hit somebody: after damage and pushes, once for each toy; throws don't come here.</summary>
    public virtual void OnHit(SkillCast cast, CharacterEntity target) { }

    /// <summary>A use is over or was broken off.</summary>
    public virtual void OnEnded(SkillCast cast) { }
}

/// <summary>Shoots until it is empty.</summary>
sealed class GunUse(Match match, WeaponWithBulletEntity gun) : WeaponUse(match, gun)
{
    public override int Skill(CharacterEntity holder) => gun.Bullet > 0 ? base.Skill(holder) : 0;

    public override void PayCost(SkillCast cast)
    {
        gun.Bullet = Formula.BULLET_COST(1, gun.Bullet, gun.BulletInfo.Bullet, cast.Props);
        Match.Broadcast(MsgType.GAME_SET_BULLET, new WeaponBulletMsg { WeaponId = gun.Id, Bullet = gun.Bullet });
    }
}

/// <summary>Needs energy, which comes back by itself. With kits that let it rest for less time a blow takes less of it.</summary>
sealed class ChargeUse(Match match, WeaponChargeEntity dryer) : WeaponUse(match, dryer)
{
    public override bool IsOnCooldown => base.IsOnCooldown || dryer.CalcEnegy() < dryer.ChargeInfo.SkillEnegy;

    public override void PayCost(SkillCast cast)
    {
        var cost = (int)MathF.Round(Formula.CD(cast.Props, dryer.ChargeInfo.SkillEnegy));
        (dryer.Enegy, dryer.EnegyUpdateTime) = (dryer.CalcEnegy() - cost, TimeManager.Instance.GetTime());
        Match.Broadcast(MsgType.GAME_WEAPON_ENEGY, new WeaponEnegyMsg { WeaponId = dryer.Id, Enegy = dryer.Enegy });
    }
}

/// <summary>Each blow that follows soon is another one.</summary>
sealed class ComboUse(Match match, WeaponComboEntity fish) : WeaponUse(match, fish)
{
    int next;
    long since;
    bool isPaid;

    public override int Skill(CharacterEntity holder)
    {
        if (fish.GetComboInfoList() is not { Count: > 0 } blows) return base.Skill(holder);
        if (next >= blows.Count || next > 0 && Match.Scheduler.SecondsSince(since) > blows[next].Time) next = 0;
        return blows[next].SkillId;
    }

    public override void PayCost(SkillCast cast) => isPaid = true;

    public override void OnEnded(SkillCast cast)
    {
        if (isPaid) next++;
        (since, isPaid) = (Match.Scheduler.Now, false);
    }
}

/// <summary>Sips from an enemy, and gives it to a friend nearby who needs it, or else to its holder.</summary>
sealed class SyringeUse(Match match, WeaponSyringeEntity pump) : WeaponUse(match, pump)
{
    ActionEntity? Full => pump.ActionHandler!.Actions.Find(action => action!.ActionType == MyActionType.WeaponSyringeFull);

    public override int Skill(CharacterEntity holder)
    {
        if (Full == null) return pump.SyringeInfo.SyringeAttackSkillId;
        return FriendIsNear(holder) ? pump.SyringeInfo.SyringeCureSkillId : pump.SyringeInfo.SyringeCureSelfSkillID;
    }

    public override void PayCost(SkillCast cast)
    {
        if (Full is { } full) Match.Actions.Stop(pump, full);
    }

    public override void OnHit(SkillCast cast, CharacterEntity target)
    {
        if (cast.Info.ClassId != pump.SyringeInfo.SyringeAttackSkillId || Full != null) return;
        Match.Actions.Start(pump, new StatusActionEntity
        {
            ActionType = MyActionType.WeaponSyringeFull, Time = -1, EffectID = pump.SyringeInfo.SyringeFullEffectId,
        });
    }

    bool FriendIsNear(CharacterEntity holder)
    {
        var reach = SkillInfo.Find(pump.SyringeInfo.SyringeCureSkillId)?.MaxRange ?? 0;
        return Match.FriendsOf(holder).Any(friend => friend.Health < CharacterEntity.FullHp && friend.DistanceTo(holder) <= reach);
    }
}

/// <summary>Can't be used while it is broken.</summary>
sealed class ShieldUse(Match match, WeaponShieldEntity lid) : WeaponUse(match, lid)
{
    public override bool IsOnCooldown => base.IsOnCooldown || lid.CalcShieldQuality(null) <= 0;
}

/// <summary>The first press puts it over the holder, the second lets him burst out.</summary>
sealed class BoxUse(Match match, WeaponEntity box) : WeaponUse(match, box)
{
    public override int Attack(CharacterEntity holder, int skill, Quaternion look, Vector3? target = null)
    {
        if (IsOnCooldown) return ErrCode.SKILL_CD;
        // Whoever can't hit now can neither hide nor burst out.
        var hidden = holder.ActionHandler!.Find<CoveredActionEntity>();
        if (!MatchActions.CanStart(holder, MyActionType.MovableSkill, ending: hidden)) return ErrCode.ACTION_DISCARD;
        if (Weapon.ActionHandler!.Find<WeaponCoverActionEntity>() is { } cover)
        {
            Match.Actions.Stop(Weapon, cover);
            return base.Attack(holder, skill, look, target);
        }
        var covers = new WeaponCoverActionEntity { CharacterId = holder.Id, Quality = Weapon.Quality };
        var isHidden = Match.Actions.StartAll((Weapon, covers), (holder, new CoveredActionEntity { WeaponId = Weapon.Id }));
        return isHidden ? 0 : ErrCode.ACTION_DISCARD;
    }
}
