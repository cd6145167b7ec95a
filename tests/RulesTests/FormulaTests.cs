/*
 * Pins the results of Formula with numbers worked out by hand. Most of its methods take plain
 * values and dictionaries of properties, so they are called directly; the two tests with whole
 * characters load the shipped tables first and let CALC_PROP combine the properties. Scales count
 * in ten-thousandths, so 10000 means 1, and a missing property has a default.
 */
using Common;
using static Common.PropType;

namespace RulesTests;

public class FormulaTests
{
    // Computed by hand from the toys' values and from what each level adds: 6 health, 1 attack every second level, 1 % less
    // speed and 3 % more size.
    [Theory]
    [InlineData(100, 1, 110, 0, 10000, 10000, 38000)]
    [InlineData(100, 4, 128, 1, 9700, 10900, 36860)]
    [InlineData(100, 8, 152, 3, 9300, 12100, 35340)]
    [InlineData(140, 1, 120, 0, 10000, 11000, 37000)]
    [InlineData(140, 5, 144, 2, 9600, 12200, 35520)]
    [InlineData(140, 8, 162, 3, 9300, 13100, 34410)]
    [InlineData(150, 1, 105, 1, 10000, 10000, 42000)]
    [InlineData(150, 3, 117, 2, 9800, 10600, 41160)]
    [InlineData(150, 8, 147, 4, 9300, 12100, 39060)]
    public void A_toy_grows_with_its_level(int toy, int level, int health, int attack, int speedScale, int size, int speed)
    {
        // Toy 100 at level 4 has gained three levels: health 110 + 3 × 6 = 128, size 10000 + 3 ×
        // 300 = 10900, and speed 38000 × 0.97 = 36860. Attack rises at levels 3, 5 and 7, so it is
        // 1 here and 3 at level 8.
        Shipped.Load();
        var character = new CharacterEntity { Info = GameEntityManager.Instance.GetEntityInfo(toy)!, Level = level };
        Formula.CALC_PROP(character);
        Assert.Equal((health, attack, speedScale, size, speed), (character.GetProp(MaxHp), character.GetProp(Attack),
            character.GetProp(SpeedScale), character.GetProp(Scale), character.GetSpeed(rush: false)));
    }

    [Fact]
    public void Properties_from_all_sources_add_up_with_their_defaults()
    {
        Shipped.Load();
        var character = new CharacterEntity { Info = GameEntityManager.Instance.GetEntityInfo(100)!, Level = 1 };
        character.PassivePropDict[MaxHp] = 20;
        character.ActionPropDict[1] = new() { [SpeedScale] = 4000 };
        character.WeaponPropDict = new() { [SpeedScale] = -3000 };
        character.AccessoryPropDict[2] = new() { [Defence] = 2 };
        character.GamePropDict = new() { [MaxHp] = 100 };
        Formula.CALC_PROP(character);
        // Health is 110 from the toy, 20 passive and 100 from the game. The speed scale is 10000 +
        // 4000 - 3000: the sources hold differences, and the default is counted once, not once for
        // each source.
        Assert.Equal((230, 11000, 2), (character.GetProp(MaxHp), character.GetProp(SpeedScale), character.GetProp(Defence)));
    }

    [Theory]
    [InlineData(Speed, 20000)]
    [InlineData(Attack, 0)]
    [InlineData(SpeedScale, 10000)]
    [InlineData(GunFlySpeedScale, 7500)]
    [InlineData(MaxAnger, 10000)]
    [InlineData(DunAttackBack, 0)]
    public void A_missing_property_has_its_default(PropType type, int value)
    {
        // No dictionary and an empty one must give the same, so a caller without properties can
        // pass null.
        Assert.Equal(value, Formula.GetProp(null, type));
        Assert.Equal(value, Formula.GetProp([], type));
    }

    [Fact]
    public void Skills_are_scaled_by_the_properties_of_their_kind()
    {
        Dictionary<PropType, int> props = new()
        {
            [WeaponScale] = 12000,
            [MeleeScale] = 5000,
            [GunSpeedScale] = 20000,
            [SkillSpeedScale] = 5000,
        };
        // Melee multiplies both scales, 1.2 × 0.5 = 0.6. A throw ignores the melee scale and keeps
        // 1.2.
        Assert.Equal(0.6f, Formula.WEAPON_SCALE(props, SkillType.Melee), 5);
        Assert.Equal(1.2f, Formula.WEAPON_SCALE(props, SkillType.Throw), 5);
        // For a gun the two speeds cancel out, 2 × 0.5 = 1. A status also gives 1, but because
        // neither applies to it, while a character's skill takes only the 0.5.
        Assert.Equal(1, Formula.SKILL_SPEED(props, SkillType.Gun));
        Assert.Equal(1, Formula.SKILL_SPEED(props, SkillType.Status));
        Assert.Equal(0.5f, Formula.SKILL_SPEED(props, SkillType.Character));
    }

    /// <summary>
    /// A full magazine is 10000 and holds three shots here, so one costs about 3333. From 3400 some
    /// 67 would be left, too little for another shot, and the result is 0. In the same way three
    /// shots leave no remainder from rounding.
    /// </summary>
    [Theory]
    [InlineData(1, 10000, 6667)]
    [InlineData(1, 3400, 0)]
    [InlineData(3, 10000, 0)]
    public void Shots_empty_the_magazine(int shots, int before, int after) =>
        Assert.Equal(after, Formula.BULLET_COST(shots, before, 3, []));

    /// <summary>
    /// In the first case the attacker's 5 is added and the defence taken off: 10 + 5 - 3 = 12. A
    /// protection of 10000 leaves a third of that. An attack of zero or less does not get the 5, so
    /// -5 becomes -5 - 3 = -8.
    /// </summary>
    [Theory]
    [InlineData(10, 3, 0, 12)]
    [InlineData(10, 3, 10000, 4)]
    [InlineData(0, 0, 0, 0)]
    [InlineData(-5, 3, 0, -8)]
    public void Defence_and_protection_weaken_an_attack(int attack, int defence, int protection, int left)
    {
        Dictionary<PropType, int> attacker = new() { [Attack] = 5 };
        Dictionary<PropType, int> attacked = new() { [Defence] = defence, [Protection] = protection };
        Assert.Equal(left, Formula.ATTACK(attack, attacker, attacked, SkillType.Melee));
    }

    [Fact]
    public void Damage_is_a_fraction_of_health_and_fills_the_gauge()
    {
        // Without properties, 25 points come to 2500 ten-thousandths, a quarter of the health.
        // Negative damage gives 0 and does not heal.
        Assert.Equal((2500, 0, 2500), (Formula.DAMAGE(25, null), Formula.DAMAGE(-5, null), Formula.CURE(25, null)));
        // The same loss of 2500 gives a tenth of it as anger to the one who is hit and a quarter
        // to the one who hits.
        Assert.Equal((250, 625), (Formula.GetDamageAnger(2500, null), Formula.GetAttackAnger(2500, null, null)));
    }

    [Fact]
    public void A_drop_is_split_into_the_largest_possible_items()
    {
        // The 12 experience become two items of 5 and two of 1. Each kind of drop is split on its
        // own, and the results share one dictionary.
        var items = Formula.CalcDrop(new() { [DropType.Exp] = 12, [DropType.Hp] = 150 })!;
        Assert.Equal(new() { [501] = 2, [500] = 2, [504] = 1, [503] = 2 }, items);
        // An amount below the smallest item is dropped, and the result is then empty, not null.
        Assert.Empty(Formula.CalcDrop(new() { [DropType.Hp] = 10 })!);
    }

    [Fact]
    public void A_finished_match_pays_for_winning_and_being_the_best()
    {
        // The reasons split the sum: 10 for winning and 5 for being the best make 15.
        Assert.Equal(15, Formula.AWARD_MONEY_C4(3, end: true, win: true, mvp: true, out var reasons));
        Assert.Equal(new() { [MoneyReason.Win] = 10, [MoneyReason.Mvp] = 5 }, reasons);
        Assert.Equal(1, Formula.AWARD_SCORE_ARENA(3, end: true, win: true));
        Assert.Equal(40, Formula.AWARD_EXP_VUDUR(3, end: true, win: false));
        // Winning is worth two of the four medals, as the loser in the next line still gets two
        // for being the best.
        Assert.Equal(4, Formula.AWARD_MEDAL_TEAM(3, end: true, win: true, mvp: true));
        Assert.Equal(2, Formula.AWARD_MEDAL_TEAM(3, end: true, win: false, mvp: true));

        // A player who leaves early gets nothing and loses a star.
        Assert.Equal(0, Formula.AWARD_MONEY_TEAM(3, end: false, win: true, mvp: true, out _));
        // Leaving early outweighs a win: the flag for winning is true here and still changes
        // nothing.
        Assert.Equal(-1, Formula.AWARD_SCORE_TEAM(3, end: false, win: true));
        Assert.Equal(0, Formula.AWARD_EXP_TEAM(3, end: false, win: true));
        Assert.Equal(0, Formula.AWARD_MEDAL_TEAM(3, end: false, win: true, mvp: true));
    }
}
