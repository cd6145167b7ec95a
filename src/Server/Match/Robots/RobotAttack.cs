using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// How a robot uses what it holds. It presses and lets go like a person: a tap for most weapons, longer for a lid or a bow.
/// </summary>
sealed class RobotAttack(Match match, MatchPlayer me)
{
    const float ThrowReach = 5, LidUp = 3, BowAims = 5;

    /// <summary>
    /// From a box one bursts when an enemy is so near. One slips under it when he is a step away and creeps after him, or when he is so far
    /// off that he can be waited for.
    /// </summary>
    const float BoxAttackRange = 1.2f, BoxNearRange = 1.8f, BoxFollowRange = 3, BoxMinHideRange = 4, BoxMaxHideRange = 8, MaxHideSeconds = 6;

    /// <summary>
    /// How probable a throw is at each thought: of most weapons, of what is worn or comes back, and of anything in the hands of the best.
    /// </summary>
    const float Seldom = 0.08f, Often = 0.2f, Masterly = 0.3f;

    bool isHolding;
    long hidesUntil;

    CharacterEntity Toy => me.Character!;
    WeaponEntity? Weapon => match.Holding.HeldWeapon(Toy);
    static Random Random => Host.Current.Random;

    /// <summary>Whether the next blow shall follow soon: slaps come in threes, and the third one counts.</summary>
    public bool IsInCombo => Weapon is WeaponComboEntity && Random.Next(3) != 0;

    /// <summary>Whether it sits under a box and waits.</summary>
    public bool IsHiding => Toy.IsRunning(MyActionType.Covered);

    /// <summary>Whether it sits there until somebody comes: it creeps after who is near already.</summary>
    public bool IsWaiting(GameEntity? foe) => IsHiding && (foe == null || foe.DistanceTo(Toy) > BoxFollowRange);

    /// <summary>How far it hits with what it has.</summary>
    public float AttackRange
    {
        get
        {
            // A full pump does its holder good wherever he stands, but he can't sip again before.
            if (Weapon is WeaponSyringeEntity pump) return SkillInfo.Find(pump.SyringeInfo.SyringeAttackSkillId)?.MaxRange ?? 1;
            var skill = Weapon is { } weapon ? match.Holding.UseOf(weapon).Skill(Toy) : Toy.CharacterInfo.DefSkillId;
            if (Weapon != null && !SkillStep.IsSupported(skill)) return ThrowReach;
            return Weapon is WeaponAimEntity bow ? bow.AimInfo.AimMaxRange : SkillInfo.Find(skill)?.MaxRange ?? 1;
        }
    }

    /// <summary>Takes the weapon that it has put away into an empty hand, and comes out of a box where nobody passes.</summary>
    public void Step(long now)
    {
        if (Toy is { Weapon: < 1, SpareWeapon: > 0 }) match.Buttons.Switch(Toy);
        if (IsHiding && now > hidesUntil) match.Buttons.AttackUp(Toy, Toy.Rot);
        // A present must be broken.
        if (Weapon?.Info.ClassId == ClassIds.Crate) match.Buttons.Throw(Toy, Toy.Rot);
    }

    /// <summary>Presses the button of the attack if that promises something.</summary>
    public bool Attack(GameEntity foe, float distance, long now)
    {
        if (isHolding) return false;
        if (IsHiding) return distance <= BoxAttackRange && Tap(foe);
        switch (Weapon)
        {
            case WeaponShieldEntity when distance <= LidUp: return Hold(foe, 0.3f, 1.2f);
            case WeaponAimEntity { Bullet: > 0 } when distance is > BowAims && distance <= AttackRange: return HasLineOfSight(foe) && Hold(foe, 0.5f, 1);
            case WeaponAimEntity { Bullet: > 0 }: return HasLineOfSight(foe) && Tap(foe);
            case { Info: WeaponCoverInfo }: return Hide(foe, distance, now);
        }
        return distance <= AttackRange && (distance < 1.5f || HasLineOfSight(foe)) && Tap(foe);
    }

    bool Hide(GameEntity foe, float distance, long now)
    {
        var isWorthIt = distance < BoxNearRange || distance is > BoxMinHideRange and < BoxMaxHideRange && Random.Next(6) == 0;
        if (!isWorthIt) return false;
        hidesUntil = now + (long)(MaxHideSeconds * 1000);
        return Tap(foe);
    }

    /// <summary>Throws now and then, and rather what is worn.</summary>
    /// <param name="craft">1 for the best: they know that a throw hurts more than a blow.</param>
    public bool Throw(GameEntity foe, float distance, float craft)
    {
        if (Weapon is not { } weapon || IsHiding || isHolding || distance is < 2.5f or > 6) return false;
        // There is still time to hide under it.
        if (weapon.Info is WeaponCoverInfo && distance > BoxMinHideRange) return false;
        var info = weapon.WeaponInfo;
        var isWorn = weapon.Quality <= (info.ThrowInfo?.Cost ?? 0) && weapon is not WeaponWithBulletEntity && info.BrokenSkillId == 0;
        // What comes back is made for throwing.
        var comesBack = info.ThrowInfo is { Track.Length: > 0 };
        var probability = isWorn || comesBack ? Often : float.Lerp(Seldom, Masterly, craft);
        // Who is good at it does it more often.
        var gift = MathF.Max(1, Toy.GetFloatProp(PropType.ThrowDamageScale));
        if (Random.NextSingle() > probability * gift * gift || !HasLineOfSight(foe)) return false;
        match.Buttons.Throw(Toy, Look(foe));
        return true;
    }

    bool Tap(GameEntity foe)
    {
        match.Buttons.AttackDown(Toy, Look(foe));
        match.Buttons.AttackUp(Toy, Look(foe));
        return true;
    }

    /// <summary>Holds the button for some seconds.</summary>
    bool Hold(GameEntity foe, float least, float most)
    {
        var toy = Toy;
        isHolding = true;
        match.Buttons.AttackDown(toy, Look(foe));
        match.Scheduler.After(float.Lerp(least, most, Random.NextSingle()), "a robot that lets go", () =>
        {
            isHolding = false;
            if (match.Game.HasEntity(toy.Id) && match.Buttons.AimUp(toy, foe.Pos) != 0) match.Buttons.AttackUp(toy, Look(foe));
        });
        return true;
    }

    Quaternion Look(GameEntity foe) => Space.LookAlong(Toy.HorizontalOffsetTo(foe));

    /// <summary>Whether no wall stands between them.</summary>
    public bool HasLineOfSight(GameEntity foe)
    {
        var way = foe.Pos - Toy.Pos;
        var edge = foe is CharacterEntity ? 0 : DamageSystem.HitRadius(foe) + 0.1f;
        return match.Movement.Ground.Raycast(Toy.Pos, Space.Normal(way), way.Length() - edge, match.Game.NavMask) == null;
    }
}
