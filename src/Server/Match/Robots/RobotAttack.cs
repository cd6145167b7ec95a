using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Lets a robot use what it holds. It presses and releases the button like a human player: briefly for most weapons, longer for a lid or a
/// bow.
/// </summary>
sealed class RobotAttack(Match match, MatchPlayer player)
{
    const float ThrowRange = 5, ShieldRange = 3, MinAimedShotDistance = 5;

    /// <summary>
    /// Distances for a robot with a box, under which it can hide. It hides when an enemy is within the near range, and then sneaks up on
    /// them. It also hides when an enemy is between the two hide ranges, and then waits for them. It bursts out when an enemy is within
    /// attack range.
    /// </summary>
    const float BoxAttackRange = 1.2f, BoxNearRange = 1.8f, BoxFollowRange = 3, BoxMinHideRange = 4, BoxMaxHideRange = 8,
        MaxHideSeconds = 6;

    /// <summary>Probability of a throw each time the robot thinks.</summary>
    const float BaseThrowProbability = 0.08f, FrequentThrowProbability = 0.2f, ExpertThrowProbability = 0.3f;

    bool isHolding;
    long hideUntil;

    CharacterEntity Toy => player.Character!;
    WeaponEntity? Weapon => match.Holding.GetHeldWeapon(Toy);
    static Random Random => Host.Current.Random;

    /// <summary>Whether the next attack should follow quickly. Combos have three hits, and the third one matters most.</summary>
    public bool IsInCombo => Weapon is WeaponComboEntity && Random.Next(3) != 0;

    /// <summary>Whether the robot is hiding under a box.</summary>
    public bool IsHiding => Toy.IsRunning(MyActionType.Covered);

    /// <summary>Whether the robot stays under its box until an enemy comes closer. It sneaks up on enemies that are already near.</summary>
    public bool IsWaiting(GameEntity? enemy) => IsHiding && (enemy == null || enemy.DistanceTo(Toy) > BoxFollowRange);

    /// <summary>Range of an attack with the current weapon.</summary>
    public float AttackRange
    {
        get
        {
            // A full pump heals its holder anywhere, but it must be used up before it can drain an enemy again. So the robot stays near
            // enemies either way.
            if (Weapon is WeaponSyringeEntity pump) return SkillInfo.Find(pump.SyringeInfo.SyringeAttackSkillId)?.MaxRange ?? 1;
            var skill = Weapon is { } weapon ? match.Holding.GetUse(weapon).GetSkillId(Toy) : Toy.CharacterInfo.DefSkillId;
            if (Weapon != null && !SkillStep.IsSupported(skill)) return ThrowRange;
            return Weapon is WeaponAimEntity bow ? bow.AimInfo.AimMaxRange : SkillInfo.Find(skill)?.MaxRange ?? 1;
        }
    }

    /// <summary>Switches to the spare weapon if the hand is empty, and leaves the box if nobody has come by.</summary>
    public void Step(long now)
    {
        if (Toy is { Weapon: < 1, SpareWeapon: > 0 }) match.Buttons.Switch(Toy);
        if (IsHiding && now > hideUntil) match.Buttons.AttackUp(Toy, Toy.Rot);
        // Presents must be thrown, because they only open when they break.
        if (Weapon?.Info.ClassId == ClassIds.Crate) match.Buttons.Throw(Toy, Toy.Rot);
    }

    /// <summary>Presses the attack button if an attack could succeed.</summary>
    public bool Attack(GameEntity enemy, float distance, long now)
    {
        if (isHolding) return false;
        if (IsHiding) return distance <= BoxAttackRange && Tap(enemy);
        switch (Weapon)
        {
            case WeaponShieldEntity when distance <= ShieldRange: return Hold(enemy, 0.3f, 1.2f);
            case WeaponAimEntity { Bullet: > 0 } when distance is > MinAimedShotDistance && distance <= AttackRange:
                return HasLineOfSight(enemy) && Hold(enemy, 0.5f, 1);
            case WeaponAimEntity { Bullet: > 0 }: return HasLineOfSight(enemy) && Tap(enemy);
            case { Info: WeaponCoverInfo }: return Hide(enemy, distance, now);
        }
        return distance <= AttackRange && (distance < 1.5f || HasLineOfSight(enemy)) && Tap(enemy);
    }

    bool Hide(GameEntity enemy, float distance, long now)
    {
        var isWorthIt = distance < BoxNearRange || distance is > BoxMinHideRange and < BoxMaxHideRange && Random.Next(6) == 0;
        if (!isWorthIt) return false;
        hideUntil = now + (long)(MaxHideSeconds * 1000);
        return Tap(enemy);
    }

    /// <summary>Throws the weapon occasionally, and more often if it is worn out.</summary>
    /// <param name="tacticalSkill">1 for the best robots, which know that a throw does more damage than a normal attack.</param>
    public bool Throw(GameEntity enemy, float distance, float tacticalSkill)
    {
        if (Weapon is not { } weapon || IsHiding || isHolding || distance is < 2.5f or > 6) return false;
        // Keep the box, because there is still enough time to hide under it.
        if (weapon.Info is WeaponCoverInfo && distance > BoxMinHideRange) return false;
        var info = weapon.WeaponInfo;
        var isWorn = weapon.Quality <= (info.ThrowInfo?.Cost ?? 0) && weapon is not WeaponWithBulletEntity && info.BrokenSkillId == 0;
        // Weapons that come back are made for throwing, so throw them more often.
        var comesBack = info.ThrowInfo is { Track.Length: > 0 };
        var probability = isWorn || comesBack
            ? FrequentThrowProbability
            : float.Lerp(BaseThrowProbability, ExpertThrowProbability, tacticalSkill);
        // Toys that are good at throwing do it more often.
        var throwFactor = MathF.Max(1, Toy.GetFloatProp(PropType.ThrowDamageScale));
        if (Random.NextSingle() > probability * throwFactor * throwFactor || !HasLineOfSight(enemy)) return false;
        match.Buttons.Throw(Toy, GetRotationTo(enemy));
        return true;
    }

    bool Tap(GameEntity enemy)
    {
        match.Buttons.AttackDown(Toy, GetRotationTo(enemy));
        match.Buttons.AttackUp(Toy, GetRotationTo(enemy));
        return true;
    }

    /// <summary>Holds the button for a random number of seconds.</summary>
    bool Hold(GameEntity enemy, float minSeconds, float maxSeconds)
    {
        var toy = Toy;
        isHolding = true;
        match.Buttons.AttackDown(toy, GetRotationTo(enemy));
        match.Scheduler.After(float.Lerp(minSeconds, maxSeconds, Random.NextSingle()), "release of a robot's attack button", () =>
        {
            isHolding = false;
            if (match.Game.HasEntity(toy.Id) && match.Buttons.AimUp(toy, enemy.Pos) != 0) match.Buttons.AttackUp(toy, GetRotationTo(enemy));
        });
        return true;
    }

    Quaternion GetRotationTo(GameEntity enemy) => Space.LookAlong(Toy.HorizontalOffsetTo(enemy));

    /// <summary>Whether there is no wall between the robot and an enemy.</summary>
    public bool HasLineOfSight(GameEntity enemy)
    {
        var offset = enemy.Pos - Toy.Pos;
        var targetRadius = enemy is CharacterEntity ? 0 : DamageSystem.GetHitRadius(enemy) + 0.1f;
        return match.Movement.Ground.Raycast(
            Toy.Pos, Space.NormalizeOrZero(offset), offset.Length() - targetRadius, match.Game.NavMask) == null;
    }
}
