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
