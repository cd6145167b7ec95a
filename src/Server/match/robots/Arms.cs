using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>How a robot uses what it holds. It presses and lets go like a person: a tap for most weapons, longer for a lid or a bow.</summary>
sealed class Arms(Match match, MatchPlayer me)
{
    const float ThrowReach = 5, LidUp = 3, BowAims = 5, BoxBursts = 1.2f, BoxHides = 4, LongestHide = 6;

    /// <summary>Its button is down until then.</summary>
    long letGoAt, hidesUntil;
    CharacterEntity? aimedAt;

    CharacterEntity Toy => me.Character!;
    WeaponEntity? Weapon => match.Hands.WeaponOf(Toy);
    static Random Random => Host.Current.Random;

    /// <summary>Whether it sits under a box and waits.</summary>
    public bool IsHiding => Toy.ActionHandler!.IsCurrentActionType(MyActionType.Covered);

    /// <summary>How far it hits with what it has.</summary>
    public float Reach
    {
        get
        {
            var skill = Weapon is { } weapon ? match.Hands.UseOf(weapon).Skill(Toy) : Toy.CharacterInfo.DefSkillId;
            if (Weapon != null && !SkillStep.Knows(skill)) return ThrowReach;
            return Weapon is WeaponAimEntity bow ? bow.AimInfo.AimMaxRange : GameEntityManager.Instance.GetEntityInfo(skill) is SkillInfo info ? info.MaxRange : 1;
        }
    }

    /// <summary>Lets go what it has held long enough, and changes an empty hand for the weapon put away.</summary>
    public void Step(long now)
    {
        if (Toy is { Weapon: < 1, SpareWeapon: > 0 }) match.Buttons.Switch(Toy);
        if (IsHiding && now > hidesUntil) match.Buttons.AttackUp(Toy, Toy.Rot);
        if (letGoAt == 0 || now < letGoAt) return;
        letGoAt = 0;
        var target = aimedAt is { Health: > 0 } foe ? foe.Pos : Toy.Pos + Space.Rotate(Toy.Rot, Space.Forward) * ThrowReach;
        if (match.Buttons.AimUp(Toy, target) != 0) match.Buttons.AttackUp(Toy, Space.Look((target - Toy.Pos) with { Y = 0 }));
    }

    /// <summary>Presses the button of the attack if that promises something.</summary>
    public bool Attack(CharacterEntity foe, float distance, long now)
    {
        if (letGoAt > 0) return false;
        if (IsHiding) return distance <= BoxBursts && Tap(foe);
        switch (Weapon)
        {
            case WeaponShieldEntity when distance <= LidUp: return Hold(foe, now, 0.3f, 1.2f);
            case WeaponAimEntity { Bullet: > 0 } when distance is > BowAims && distance <= Reach: return IsFree(foe) && Hold(foe, now, 0.5f, 1);
            case WeaponAimEntity { Bullet: > 0 }: return IsFree(foe) && Tap(foe);
            case { Info: WeaponCoverInfo } when distance > BoxHides:
                hidesUntil = now + (long)(LongestHide * 1000);
                return Random.Next(20) == 0 && Tap(foe);
            case { Info: WeaponCoverInfo }: return false;
        }
        return distance <= Reach && (distance < 1.5f || IsFree(foe)) && Tap(foe);
    }

    /// <summary>Throws now and then, and rather what is worn.</summary>
    public bool Throw(CharacterEntity foe, float distance)
    {
        if (Weapon is not { } weapon || IsHiding || letGoAt > 0 || distance is < 2.5f or > 6) return false;
        var isWorn = weapon.Quality <= (weapon.WeaponInfo.ThrowInfo?.Cost ?? 0) && weapon is not WeaponWithBulletEntity && weapon.WeaponInfo.BrokenSkillId == 0;
        if (Random.Next(isWorn ? 5 : 12) != 0 || !IsFree(foe)) return false;
        match.Buttons.Throw(Toy, Look(foe));
        return true;
    }

    bool Tap(CharacterEntity foe)
    {
        match.Buttons.AttackDown(Toy, Look(foe));
        match.Buttons.AttackUp(Toy, Look(foe));
        return true;
    }

    bool Hold(CharacterEntity foe, long now, float least, float most)
    {
        (aimedAt, letGoAt) = (foe, now + (long)(float.Lerp(least, most, Random.NextSingle()) * 1000));
        match.Buttons.AttackDown(Toy, Look(foe));
        return true;
    }

    Quaternion Look(CharacterEntity foe) => Space.Look((foe.Pos - Toy.Pos) with { Y = 0 });

    /// <summary>Whether no wall stands between them.</summary>
    bool IsFree(CharacterEntity foe) =>
        match.Movement.Ground.Ray(Toy.Pos, Space.Normal(foe.Pos - Toy.Pos), Vector3.Distance(foe.Pos, Toy.Pos), match.Game.NavMask) == null;
}
