using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Handles the attack button of one weapon, and what each use costs it. Each weapon keeps its own instance, so subclasses can store state.
/// </summary>
/// <remarks>
/// A weapon whose file contains <c>"Use": "Swap"</c> uses the subclass <c>SwapUse</c>, which overrides only what differs. Read properties
/// from the cast, because they include the weapon's kits. Costs are paid when the first step runs, not at the press, because a stun may
/// come in between. Move toys with <see cref="Movement.Teleport"/>.
/// </remarks>
class WeaponUse(Match match, WeaponEntity weapon)
{
    protected Match Match => match;
    protected WeaponEntity Weapon => weapon;

    public static WeaponUse For(Match match, WeaponEntity weapon) => weapon switch
    {
        { WeaponInfo.Use: { Length: > 0 } own } => (WeaponUse)Activator.CreateInstance(FindType(own)!, match, weapon)!,
        WeaponWithBulletEntity gun => new GunUse(match, gun),
        WeaponChargeEntity chargeWeapon => new ChargeUse(match, chargeWeapon),
        WeaponComboEntity comboWeapon => new ComboUse(match, comboWeapon),
        WeaponSyringeEntity syringe => new SyringeUse(match, syringe),
        WeaponShieldEntity shield => new ShieldUse(match, shield),
        _ => new WeaponUse(match, weapon),
    };

    /// <returns>Null if there is no such class.</returns>
    public static Type? FindType(string use) => typeof(WeaponUse).Assembly.GetType($"{nameof(Server)}.{use}Use");

    /// <summary>Returns the skill of an attack; 0 if the weapon can only be thrown.</summary>
    public virtual int GetSkillId(CharacterEntity holder) => weapon.GetSkillId();

    /// <summary>Whether the attack lasts as long as its button is held.</summary>
    public bool LastsWhileHeld(CharacterEntity holder) => SkillInfo.Find(GetSkillId(holder)) is { IsSkillDown: true };

    public virtual bool IsOnCooldown => weapon.IsInCd;

    /// <param name="target">The position aimed at, if any.</param>
    /// <returns>0 on success, otherwise an error code.</returns>
    public virtual int Attack(CharacterEntity holder, int skill, Quaternion rot, Vector3? target = null) =>
        match.Skills.Start(holder, skill, rot, target, weapon);

    /// <summary>Deducts the cost of a use. Called when its first step runs.</summary>
    public virtual void PayCost(SkillCast cast) { }

    /// <summary>Called for each hit that hurts a toy, after damage and pushes. Throws don't count.</summary>
    public virtual void OnHit(SkillCast cast, CharacterEntity target) { }

    /// <summary>Called when a use has ended or was interrupted.</summary>
    public virtual void OnEnded(SkillCast cast) { }
}

/// <summary>A gun, which shoots until it is empty.</summary>
sealed class GunUse(Match match, WeaponWithBulletEntity gun) : WeaponUse(match, gun)
{
    public override int GetSkillId(CharacterEntity holder) => gun.Bullet > 0 ? base.GetSkillId(holder) : 0;

    public override void PayCost(SkillCast cast)
    {
        gun.Bullet = Formula.BULLET_COST(1, gun.Bullet, gun.BulletInfo.Bullet, cast.Props);
        Match.Broadcast(MsgType.GAME_SET_BULLET, new WeaponBulletMsg { WeaponId = gun.Id, Bullet = gun.Bullet });
    }
}

/// <summary>
/// A weapon that needs energy, which recharges automatically. Kits that shorten cooldowns lower the energy per attack instead.
/// </summary>
sealed class ChargeUse(Match match, WeaponChargeEntity chargeWeapon) : WeaponUse(match, chargeWeapon)
{
    public override bool IsOnCooldown => base.IsOnCooldown || chargeWeapon.CalcEnegy() < chargeWeapon.ChargeInfo.SkillEnegy;

    public override void PayCost(SkillCast cast)
    {
        var cost = (int)MathF.Round(Formula.CD(cast.Props, chargeWeapon.ChargeInfo.SkillEnegy));
        (chargeWeapon.Enegy, chargeWeapon.EnegyUpdateTime) = (chargeWeapon.CalcEnegy() - cost, TimeManager.Instance.GetTime());
        Match.Broadcast(MsgType.GAME_WEAPON_ENEGY, new WeaponEnegyMsg { WeaponId = chargeWeapon.Id, Enegy = chargeWeapon.Enegy });
    }
}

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
        if (FullAction is { } full) Match.Actions.Stop(syringe, full);
    }

    public override void OnHit(SkillCast cast, CharacterEntity target)
    {
        if (cast.Info.ClassId != syringe.SyringeInfo.SyringeAttackSkillId || FullAction != null) return;
        Match.Actions.Start(syringe, new StatusActionEntity
        {
            ActionType = MyActionType.WeaponSyringeFull, Time = -1, EffectID = syringe.SyringeInfo.SyringeFullEffectId,
        });
    }

    bool IsWoundedFriendNear(CharacterEntity holder)
    {
        var reach = SkillInfo.Find(syringe.SyringeInfo.SyringeCureSkillId)?.MaxRange ?? 0;
        return Match.GetTeammates(holder).Any(friend => friend.Health < CharacterEntity.FullHp && friend.DistanceTo(holder) <= reach);
    }
}

/// <summary>A lid, which can't be used while it is broken.</summary>
sealed class ShieldUse(Match match, WeaponShieldEntity shield) : WeaponUse(match, shield)
{
    public override bool IsOnCooldown => base.IsOnCooldown || shield.CalcShieldQuality(null) <= 0;
}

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
