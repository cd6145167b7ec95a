/*
 * Tests the managers that turn experience, stars and ranks into levels, grades, unlocks and
 * messages. Load gives a manager small tables, lets Init read them and takes the files away again,
 * so later answers come from memory. Most tests ask for values just below, at and beyond the
 * limits of a table. The tests of missing and broken tables set up their own content, because
 * there the log or the exception is the result.
 */
using Common;

namespace RulesTests;

public class LevelTests
{
    /// <summary>
    /// The files exist only until this returns, so Init has to read all that the manager will need.
    /// A broken table makes Init throw, and the calling test fails.
    /// </summary>
    static T Load<T>(params (string File, string Text)[] files) where T : ConfigManager, new()
    {
        using var content = new TestContent(files);
        var manager = new T();
        manager.Init();
        return manager;
    }

    /// <summary>
    /// The list files name the tables to read. What follows "level_exp" or "level_prop" in a name,
    /// here nothing and "_big", is what the methods later take to choose a table. The tests sharing
    /// this manager only ask it for values.
    /// </summary>
    static readonly NumericalManager match = Load<NumericalManager>(
        ("level_exp_list.txt", "level_exp.csv\n"),
        ("level_exp.csv", "int,int\nlevel,exp\n1,0\n2,100\n3,300\n"),
        ("level_prop_list.txt", "level_prop_big.csv\n"),
        ("level_prop_big.csv", "int,int,int\nlevel,MaxHp,Scale\n1,10,\n2,20,1000\n3,40,3000\n"),
        ("weapon_exp.csv", "int,int\nlevel,exp\n1,100\n2,200\n"));

    /// <summary>
    /// The exact amount already counts for the next level: 299 is still level 2 with 1 missing, and
    /// 300 is level 3. The highest level has nothing to reach, so int.MaxValue is missing.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 100)]
    [InlineData(100, 2, 200)]
    [InlineData(299, 2, 1)]
    [InlineData(300, 3, int.MaxValue)]
    public void Experience_determines_the_level_within_a_match(int exp, int level, int missing)
    {
        Assert.Equal(level, match.CalcLevelByExp(exp, "", out var next));
        Assert.Equal(missing, next);
    }

    [Fact]
    public void Levels_outside_a_table_have_the_values_at_its_ends()
    {
        // Level 0 takes the row of level 1, and level 9 the last row, that of level 3.
        Assert.Equal(10, match.GetLevelProp(0, "_big")![PropType.MaxHp]);
        Assert.Equal(40, match.GetLevelProp(9, "_big")![PropType.MaxHp]);
        // Experience is treated differently from properties: below the table it is the smallest
        // int and above it the largest, so no amount can fall short of level 0 or reach level 4.
        Assert.Equal([int.MinValue, 100, int.MaxValue], new[] { 0, 2, 4 }.Select(level => match.GetLevelExp(level, "")));
        Assert.Equal([200, 9999999], new[] { 2, 3 }.Select(match.GetWeaponUpgradeExp));
        // Halfway between the rows of levels 3 and 2: health between 40 and 20 is 30, scale
        // between 3000 and 1000 is 2000. The name is given without the underscore here.
        Assert.Equal(new() { [PropType.MaxHp] = 30, [PropType.Scale] = 2000 }, match.GetPropPercent("big", 3, 2, 0.5f)!);
    }

    [Fact]
    public void A_missing_table_is_logged_and_gives_the_first_level()
    {
        // The content is empty and only collects what is logged. Without a table, experience gives
        // level 1 and properties give null, and each of the two calls logs one line.
        using var content = new TestContent();
        Assert.Equal(1, match.CalcLevelByExp(500, "_nowhere", out _));
        Assert.Null(match.GetLevelProp(1, "_nowhere"));
        Assert.Equal([
            "Level exp Cfg file not exist: level_exp_nowhere.csv",
            "Level Prop Cfg file not exist: level_prop_nowhere.csv",
        ], content.Logged);
    }

    [Fact]
    public void A_bad_table_does_not_affect_the_others()
    {
        // Three tables have an error each: a cell that is no number, a level that is left out, and
        // a column that is no PropType. Only the weapon table is good.
        using var content = new TestContent(
            ("level_exp_list.txt", "level_exp.csv\nlevel_exp_gap.csv\n"),
            ("level_exp.csv", "int,int\nlevel,exp\n1,0\n2,x\n"),
            ("level_exp_gap.csv", "int,int\nlevel,exp\n1,0\n3,9\n"),
            ("level_prop_list.txt", "level_prop.csv\n"),
            ("level_prop.csv", "int,int\nlevel,Health\n1,5\n"),
            ("weapon_exp.csv", "int,int\nlevel,exp\n1,6\n"));
        // Made by hand instead of by Load, since Init is expected to throw and the manager is
        // still asked for a value afterwards.
        var manager = new NumericalManager();
        var exception = Assert.Throws<ConfigException>(manager.Init);
        // Init goes on after a bad table and reports all the problems in one exception.
        Assert.Equal([
            "Bundles/Config/level_exp.csv, line 4: column \"exp\": \"x\" is not a valid Int32.",
            "Bundles/Config/level_exp_gap.csv, line 4: column \"level\": 3 doesn't follow 1.",
            "Bundles/Config/level_prop.csv, line 2: \"Health\" is not a valid PropType.",
        ], exception.Problems.Select(problem => $"{problem}"));
        Assert.Equal(6, manager.GetWeaponUpgradeExp(1));
    }

    [Fact]
    public void Experience_determines_the_level_of_a_player()
    {
        // The rows have no level column; their position counts. The first row is what level 2
        // needs and the second what level 3 needs, so two rows make three levels.
        var levels = Load<PlayerLevelManager>(("player_level_exp.csv", "int\nexp\n100\n300\n"));
        Assert.Equal([(1, 100), (2, 200), (3, int.MaxValue)], new[] { 0, 100, 300 }.Select(LevelAndMissing));
        Assert.Equal([0, 100, 300, int.MaxValue], new[] { 1, 2, 3, 4 }.Select(levels.GetLevelExp));

        (int, int) LevelAndMissing(int exp)
        {
            levels.CalcLevelByExp(exp, out var level, out var missing);
            return (level, missing);
        }
    }

    [Fact]
    public void Stars_determine_ranks_and_ranks_determine_grades()
    {
        // Each row is a grade and holds its number of ranks: 1 to 3 belong to grade 1, and 4 to 6
        // to grade 2. Rank 7 is beyond the table and stays in grade 2.
        var ranks = Load<PlayerRankManager>(
            ("player_grade_rank.csv", "int\nrank\n3\n3\n"),
            ("player_rank_score.csv", "int\nscore\n10\n30\n60\n"));
        int[] samples = [1, 4, 6, 7];
        Assert.Equal([1, 2, 2, 2], samples.Select(ranks.CalcGradeByRank));
        // The place within the grade: rank 6 is 6 - 3 = 3. Rank 7 starts again at 1, although its
        // grade stays the last one.
        Assert.Equal([1, 1, 3, 1], samples.Select(ranks.CalcRemainRank));
        Assert.Equal([3, 0], new[] { 2, 3 }.Select(ranks.GetGradeRank));

        // The scores are running totals, so 10 stars already give rank 2, and 60 give no rank
        // beyond the third. In the next line the second argument raises the limit by one, so 10 is
        // still rank 1 and 11 is rank 2.
        Assert.Equal([1, 2, 3, 3], new[] { 5, 10, 59, 60 }.Select(score => ranks.CalcRankByScore(score, 0)));
        Assert.Equal([1, 2], new[] { 10, 11 }.Select(score => ranks.CalcRankByScore(score, 1)));
        Assert.Equal([20, 30], new[] { 2, 9 }.Select(ranks.GetRankScore));
        // Rank 2 begins at 10, so 25 stars are 15 into it.
        Assert.Equal(15, ranks.CalcRemainScore(2, 25));
    }

    [Fact]
    public void The_last_rank_unlocks_things_too()
    {
        // Each row lists what is closed at its rank. The last row is empty, and without it nothing
        // would show that 303 opens at rank 5.
        const string Closed = "int,int,int,int\nrank,a,b,c\n1,301,302,303\n2,301,302,303\n3,302,303,\n4,303,,\n5,,,\n";
        var limits = Load<EntityLimitManager>(("entity_limit.csv", Closed));
        // The first rank whose row does not list the id. As 304 is never listed, it is open from
        // rank 1.
        Assert.Equal([3, 4, 5, 1], new[] { 301, 302, 303, 304 }.Select(limits.GetUnLimitRank));
        Assert.True(limits.IsLimit(2, 301));
        Assert.False(limits.IsLimit(9, 301));
        // What a rank unlocks is what the row before lists and its own does not. Rank 2 closes the
        // same as rank 1 and so has no entry.
        Assert.Equal(new() { [3] = [301], [4] = [302], [5] = [303] }, limits.CalcUnlocks());
    }

    /// <summary>
    /// The message belongs to the highest amount that is reached, so 49 still gives "small" and 50
    /// gives "more". The rows are out of order in the file, which must not matter, and below the
    /// lowest amount the text is empty.
    /// </summary>
    [Theory]
    [InlineData(-1, "")]
    [InlineData(49, "small")]
    [InlineData(50, "more")]
    [InlineData(1000, "much")]
    public void Gained_experience_has_a_message(int exp, string message)
    {
        var texts = Load<TextManager>(("exp_message.csv", "int,string\nexp,message\n100,much\n0,small\n50,more\n"));
        Assert.Equal(message, texts.GetExpMessage(exp));
    }
}
