/*
 * Compares the marks that show a player the reach of a weapon or trick with what is really hit.
 * For each one, Check puts Ben just inside and just outside the end of the mark, and where the
 * sides are straight also beside it, lets Anna strike, and watches his health. Every mismatch
 * becomes a line of text, so one run reports the whole table. A second test follows a grown toy's
 * weapons through aiming, throwing and landing, on the server and in the clients' copies.
 */
using System.Numerics;
using Base;
using Common;

namespace NetTests;

/// <summary>What the marks on the floor promise.</summary>
public class ReachTests : Duel
{
    /// <summary>From here the floor is free for thirteen cells to the right.</summary>
    static readonly Vector3 place = new(-7, 0, 1.2f), ahead = Space.Right;
    static readonly Quaternion look = Space.LookAlong(ahead);

    /// <summary>And from here to the side as well.</summary>
    static readonly Vector3 open = place + ahead * 3.5f;

    const int RubberBand = 8001, PuffyPaint = 8002, LongHandle = 8006;

    /// <summary>So far beside the end of a mark one may already be hit, or not yet.</summary>
    const float Blur = 0.06f;

    [Theory]
    [InlineData(1)]
    [InlineData(8)]
    public void Weapons_and_tricks_hit_as_far_as_their_marks_reach_and_no_farther(int level)
    {
        Grow(level);
        Tidy();
        // Mismatches are gathered, not asserted one by one, so that the first doesn't hide the
        // others.
        var wrong = new List<string>();
        int[] weapons = [301, 302, 303, 304, 305, 307, 311, 312, 313];
        foreach (var weapon in weapons) Attack(weapon);
        Attack(301, LongHandle);
        // The lid strikes when it is let go.
        Check("blow of 309", () => Take(309), weapon => weapon.GetSkillId(), _ =>
        {
            match.Buttons.AttackDown(Anna, look);
            match.Scheduler.After(0.4f, "the lid goes down", () => match.Buttons.AttackUp(Anna, look, isAimed: true));
        });
        foreach (var weapon in (int[])[.. weapons, 306, 308, 309, 310]) Throw(weapon);
        foreach (var kit in (int[])[RubberBand, PuffyPaint]) Throw(301, kit);
        // Tricks need no weapon in hand: arm is null, the number itself is the skill, and the mark
        // is worked out without a weapon.
        foreach (var trick in (int[])[11001, 11101, 11201, 11301, 11401, 11601, 11701])
            Check($"trick {trick}", null, _ => trick, way => match.Skills.Start(Anna, trick, look, Anna.Pos + way));
        Assert.True(wrong.Count == 0, string.Join("\n", wrong));

        void Attack(int weapon, params int[] kits) =>
            Check($"attack of {weapon} {string.Join(' ', kits)}", () => Take(weapon, kits),
                taken => taken.GetSkillId(), _ => match.Buttons.AttackUp(Anna, look, isAimed: true));

        void Throw(int weapon, params int[] kits) =>
            Check($"throw of {weapon} {string.Join(' ', kits)}", () => Take(weapon, kits),
                taken => taken.WeaponInfo.ThrowInfo!.SkillId, _ => match.Buttons.Throw(Anna, look, isAimed: true));

        void Check(string what, Func<WeaponEntity>? arm, Func<WeaponEntity, int> skill, Action<Vector3> press)
        {
            // The two cases at the end come first and those at the side last, because the break
            // below drops all that is left of the list.
            foreach (var (inside, aside) in new[] { (true, false), (false, false), (true, true), (false, true) })
            {
                var from = aside ? open : place;
                Put(anna, from);
                var weapon = arm?.Invoke();
                var info = SkillInfo.Find(skill(weapon!))!;
                var mark = SkillArea.Of(info, Anna, weapon);
                // A skill without a mark would make the distances below meaningless.
                Assert.NotEqual(SkillAreaShape.None, mark.Shape);
                // Where the sides aren't straight, no single point beside the mark tells whether
                // its width is right.
                if (aside && !HasStraightSides(mark, info, weapon)) break;
                // A body is hit as soon as its rim is reached, so its radius is added. With a
                // radius of 0.3 and a mark that ends at 2, Ben would stand at 2.24 for a hit and
                // at 2.36 for a miss.
                var edge = CombatStats.GetBodyRadius(Ben) + (inside ? -Blur : Blur);
                var way = aside
                    ? ahead * MiddleOf(mark) + Space.Forward * (mark.Width / 2 + edge)
                    : ahead * (mark.End + edge);
                Put(ben, from + way);
                // Health and anger are filled up in the same job as the blow, so the case before
                // has no influence on this one.
                match.Scheduler.Post(() =>
                {
                    // No match is as long as this table.
                    match.Game.StartTime = TimeManager.Instance.GetTime();
                    Ben.Hp = CharacterEntity.FullHp;
                    Anna.Anger = 10000;
                    // The way to the middle of the mark's far end. Only tricks use it as their
                    // target; weapons go by the direction of the look.
                    press(ahead * (mark.End - mark.Width / 2));
                });
                var isHit = false;
                for (var i = 0; i < 75; i++)
                {
                    world.Step();
                    // One step with less than full health is enough, even if he has recovered by
                    // the last step.
                    isHit |= Ben.Hp < CharacterEntity.FullHp;
                }
                var side = aside ? " at its side" : "";
                if (isHit != inside) wrong.Add($"{what}: {mark} is {(inside ? "larger" : "smaller")} than the hit{side}");
                // Taken away so that it neither lies about nor stays in hand when the next case
                // arms her.
                if (weapon != null) match.Scheduler.Post(() => match.Remove(weapon));
                world.Run(0.1);
            }
        }
    }

    /// <summary>
    /// The distance at which a mark is measured from the side. A throw that ends at 6 and is 2 wide
    /// has its middle at 5; a strip that begins at 0.5 and is 3 long has it at 2.
    /// </summary>
    static float MiddleOf(SkillArea mark) =>
        mark.Shape is SkillAreaShape.Throw or SkillAreaShape.Place ? mark.End - mark.Width / 2 : mark.Ahead + mark.Length / 2;

    /// <summary>
    /// A cone is widest at its end only, what comes back flies in a bow, and between the arms of a star there is room.
    /// </summary>
    static bool HasStraightSides(SkillArea mark, SkillInfo skill, WeaponEntity? weapon)
    {
        if (mark.Shape == SkillAreaShape.Cone) return false;
        if (mark.Shape == SkillAreaShape.Throw && weapon!.WeaponInfo.ThrowInfo!.Track != "") return false;
        return !skill.TriggerList.Exists(step => step is StInfoSubSkill);
    }

    [Fact]
    public void A_grown_toy_has_larger_weapons_on_both_sides_and_aims_farther()
    {
        var bow = (WeaponAimEntity)Arm(306);
        Grow(8);
        Assert.Equal((1.21f, 1.21f), (bow.Scale, anna.Game.Find<WeaponEntity>(bow.Id)!.Scale));
        var (least, most) = CombatStats.GetAimRange(bow, Anna);
        // Both ends of the range grow with the scale of 1.21: 3 becomes 3.63 and 9 becomes 10.89.
        Assert.Equal((3.63f, 10.89f), (MathF.Round(least, 2), MathF.Round(most, 2)));

        Put(anna, place);
        // Just within the grown range of 10.89, and well beyond the 9 that it comes to without the
        // growth.
        Put(ben, place + ahead * 10.8f);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.8);
        ShootAt(Ben);
        world.Run(1.5);
        Assert.True(Lost(Ben) > 0);

        // It keeps its size in flight and on the floor; paint puffs it up in the air.
        var pan = Take(301, PuffyPaint);
        match.Scheduler.Post(() => match.Buttons.Throw(Anna, look, isAimed: true));
        world.Run(0.5);
        // About 1.15 times the grown size of 1.21, with 0.01 to spare for rounding.
        Assert.Equal(1.39f, pan.ActionHandler!.Find<WeaponFlyActionEntity>()!.Scale, 0.01f);
        world.Run(1);
        Assert.Equal((1.21f, 1.21f), (pan.Scale, ben.Game.Find<WeaponEntity>(pan.Id)!.Scale));
        Assert.Empty(world.Log);
    }

    /// <summary>Everybody sees how a toy grows.</summary>
    void Grow(int level)
    {
        // The server's toy gets the experience in a job of the match, and both clients' copies get
        // the same amount directly, so all three agree on the level before anything is measured.
        var exp = NumericalManager.Instance.GetLevelExp(level, match.Game.Info.LevelCfgKey);
        match.Scheduler.Post(() => Anna.SetExp(exp));
        foreach (var client in new[] { anna, ben }) Toy(client, anna).SetExp(exp);
        world.Run(0.1);
        Assert.Equal(level, Anna.Level);
    }

    WeaponEntity Take(int weapon, params int[] kits)
    {
        Fit(weapon, kits);
        return Arm(weapon);
    }
}
