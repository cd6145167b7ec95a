using System.Numerics;
using Base;
using Common;

namespace ServerTests;

/// <summary>Attacks hit exactly as far as their indicators on the ground show.</summary>
public class ReachTests : Duel
{
    /// <summary>From this position, the floor is free for thirteen cells to the right.</summary>
    static readonly Vector3 origin = new(-7, 0, 1.2f), direction = Space.Right;
    static readonly Quaternion rotation = Space.LookAlong(direction);

    /// <summary>From this position, the floor is also free to the side.</summary>
    static readonly Vector3 openOrigin = origin + direction * 3.5f;

    const int PuffyPaint = 8002;

    /// <summary>Within this distance from the edge of an indicator, in cells, an attack may hit or miss.</summary>
    const float Tolerance = 0.06f;

    /// <summary>
    /// Shots don't fly farther for a grown toy, so they are only checked at the first level. The Hair Dryer and Ogle's trick are missing,
    /// because the size of their indicators is in templates.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(8)]
    public void Weapons_and_tricks_hit_as_far_as_their_indicators_reach_and_no_farther(int level)
    {
        IndicateInfoManager.Instance.Init();
        RaiseLevel(level);
        RemoveWeapons();
        var mismatches = new List<string>();
        int[] weapons = [301, 302, 303, 304, 312], shootingWeapons = [305, 307, 313], tricks = [11001, 11101, 11201, 11701];
        foreach (var weapon in weapons) Attack(weapon);
        // The lid hits when the button is released.
        Check("attack of 309", () => EquipWithKits(309), weapon => weapon.GetSkillId(), _ =>
        {
            match.Buttons.AttackDown(Anna, rotation);
            match.Scheduler.After(0.4f, "the lid goes down", () => match.Buttons.AttackUp(Anna, rotation, isAimed: true));
        });
        foreach (var trick in tricks) Trick(trick);
        foreach (var weapon in (int[])[.. weapons, .. shootingWeapons, 306, 308, 309, 310, 311]) Throw(weapon);
        if (level == 1)
        {
            foreach (var weapon in shootingWeapons) Attack(weapon);
            foreach (var trick in (int[])[11301, 11601]) Trick(trick);
        }
        Assert.True(mismatches.Count == 0, string.Join("\n", mismatches));

        void Trick(int trick) =>
            Check($"trick {trick}", null, _ => trick, offset => match.Skills.Start(Anna, trick, rotation, Anna.Pos + offset));

        void Attack(int weapon) =>
            Check($"attack of {weapon}", () => EquipWithKits(weapon),
                held => held.GetSkillId(), _ => match.Buttons.AttackUp(Anna, rotation, isAimed: true));

        void Throw(int weapon) =>
            Check($"throw of {weapon}", () => EquipWithKits(weapon),
                held => held.WeaponInfo.ThrowInfo!.SkillId, _ => match.Buttons.Throw(Anna, rotation, isAimed: true));

        void Check(string description, Func<WeaponEntity>? equip, Func<WeaponEntity, int> getSkillId, Action<Vector3> attack)
        {
            foreach (var (inside, isSideways) in new[] { (true, false), (false, false), (true, true), (false, true) })
            {
                var from = isSideways ? openOrigin : origin;
                Put(anna, from);
                var weapon = equip?.Invoke();
                var info = SkillInfo.Find(getSkillId(weapon!))!;
                var area = GetIndicatedArea(info, weapon);
                if (isSideways && !HasStraightSides(info, weapon)) break;
                var edge = CombatStats.GetBodyRadius(Ben) + (inside ? -Tolerance : Tolerance);
                var offset = isSideways
                    ? direction * area.Middle + Space.Forward * (area.Width / 2 + edge)
                    : direction * (area.End + edge);
                Put(ben, from + offset);
                match.Scheduler.Post(() =>
                {
                    // All these attacks together take longer than a match, so its time limit must not end it.
                    match.Game.StartTime = TimeManager.Instance.GetTime();
                    Ben.Hp = CharacterEntity.FullHp;
                    Anna.Anger = 10000;
                    attack(direction * (area.End - area.Width / 2));
                });
                var isHit = false;
                for (var i = 0; i < 75; i++)
                {
                    world.Step();
                    isHit |= Ben.Hp < CharacterEntity.FullHp;
                }
                var side = isSideways ? " at its side" : "";
                if (isHit != inside) mismatches.Add($"{description}: {area} is {(inside ? "larger" : "smaller")} than the hit{side}");
                if (weapon != null) match.Scheduler.Post(() => match.Remove(weapon));
                world.Run(0.1);
            }
        }
    }

    /// <summary>Returns what the indicator of a skill covers in front of the toy.</summary>
    (float Middle, float Width, float End) GetIndicatedArea(SkillInfo skill, WeaponEntity? weapon)
    {
        var info = IndicateInfoManager.Instance.GetIndicateInfo(skill.IndicateId)!;
        var (middle, length, width) = info switch
        {
            { DragType: IndicateDragType.Move } => (skill.MaxAimDist, 2 * skill.AimHitRadius, 2 * skill.AimHitRadius),
            { Type: IndicateType.ArrowAttack } => (info.Offset.Z + info.Size.Y / 2, info.Size.Y, info.Size.X),
            _ => (info.Offset.Z, 2 * info.Radius, 2 * info.Radius),
        };
        var scale = info.SkillType == SkillIndicateInfo.CharacterSkill ? CombatStats.GetScale(Anna) : weapon!.Scale;
        // A larger weapon isn't thrown farther.
        if (info.SkillType == SkillIndicateInfo.ThrowSkill) middle /= scale;
        return (middle * scale, width * scale, (middle + length / 2) * scale);
    }

    /// <summary>Throws that return fly in a curve, and there are gaps between the arms of a star.</summary>
    static bool HasStraightSides(SkillInfo skill, WeaponEntity? weapon)
    {
        if (skill.SkillType == SkillType.Throw && weapon!.WeaponInfo.ThrowInfo!.Track != "") return false;
        return !skill.TriggerList.Exists(step => step is StInfoSubSkill);
    }

    [Fact]
    public void A_grown_toy_has_larger_weapons_on_server_and_client_and_aims_farther()
    {
        var bow = (WeaponAimEntity)Equip(306);
        RaiseLevel(8);
        Assert.Equal((1.21f, 1.21f), (bow.Scale, anna.Game.Find<WeaponEntity>(bow.Id)!.Scale));
        var (min, max) = CombatStats.GetAimRange(bow, Anna);
        Assert.Equal((3.63f, 10.89f), (MathF.Round(min, 2), MathF.Round(max, 2)));

        Put(anna, origin);
        Put(ben, origin + direction * 10.8f);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.8);
        ShootAt(Ben);
        world.Run(1.5);
        Assert.True(LostHealth(Ben) > 0);

        // A weapon keeps its size in flight and on the floor, but puffy paint enlarges it in the air.
        var pan = EquipWithKits(301, PuffyPaint);
        match.Scheduler.Post(() => match.Buttons.Throw(Anna, rotation, isAimed: true));
        world.Run(0.5);
        Assert.Equal(1.39f, pan.ActionHandler!.Find<WeaponFlyActionEntity>()!.Scale, 0.01f);
        world.Run(1);
        Assert.Equal((1.21f, 1.21f), (pan.Scale, ben.Game.Find<WeaponEntity>(pan.Id)!.Scale));
        Assert.Empty(world.Log);
    }

    /// <summary>Raises Anna's level on the server and on both clients.</summary>
    void RaiseLevel(int level)
    {
        var exp = NumericalManager.Instance.GetLevelExp(level, match.Game.Info.LevelCfgKey);
        match.Scheduler.Post(() => Anna.SetExp(exp));
        foreach (var client in new[] { anna, ben }) Toy(client, anna).SetExp(exp);
        world.Run(0.1);
        Assert.Equal(level, Anna.Level);
    }

    WeaponEntity EquipWithKits(int weapon, params int[] kits)
    {
        SetKits(weapon, kits);
        return Equip(weapon);
    }
}
