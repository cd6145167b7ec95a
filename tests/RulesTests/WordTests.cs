using Common;

namespace RulesTests;

public class WordTests
{
    [Theory]
    [InlineData("xabcdy", "x****y")]
    [InlineData("xabcy", "x**cy")]
    [InlineData("ABxaB", "**x**")]
    [InlineData("Cab cab7 cabs", "Cab cab7 c**s")]
    [InlineData("你好坏蛋！", "你好**！")]
    [InlineData("a b", "a b")]
    [InlineData("", "")]
    public void Forbidden_words_are_starred(string text, string shown)
    {
        using var content = new TestContent(("illegal_word.txt", "ab\r\n abcd \n\nab\n坏蛋\n"), ("harmless_word.txt", "Cab\n"));
        var words = new IllegalWordManager();
        words.Init();
        Assert.Equal(shown, words.FiltrateSensitiveWord(text));
        Assert.Equal(text == shown, words.IsValidWord(text));
        Assert.False(words.IsValidName("Pip;"));
    }

    [Theory]
    [InlineData("fUck", false)]
    [InlineData("fucking", false)]
    [InlineData("Nazi88", false)]
    [InlineData("DerNazi", false)]
    [InlineData("Nazia", true)]
    [InlineData("SIRIPORN7", true)]
    [InlineData("NaziaNazi", false)]
    public void A_harmless_name_may_hold_what_nobody_may_be_called(string name, bool isGood)
    {
        IllegalWordManager.Instance.Init();
        Assert.Equal(isGood, IllegalWordManager.Instance.IsValidName(name));
    }

    [Theory]
    [InlineData("Bill", "BILL", true)]
    [InlineData("Bill", "BiII", true)]
    [InlineData("BILL", "BiII", true)]
    [InlineData("Ian", "lan", true)]
    [InlineData("Poppy", "Рорру", true)]
    [InlineData("Bob 10", "BOB lO", true)]
    [InlineData("Ila", "Lia", false)]
    [InlineData("ILA", "LIA", false)]
    [InlineData("Ali", "All", false)]
    [InlineData("Bil", "Bill", false)]
    public void Names_are_alike_that_one_takes_for_each_other(string name, string other, bool areAlike) =>
        Assert.Equal(areAlike, TextSanitizer.AreConfusable(TextSanitizer.GetSkeleton(name), TextSanitizer.GetSkeleton(other)));

    [Fact]
    public void All_nicknames_that_are_offered_are_good()
    {
        IllegalWordManager.Instance.Init();
        var texts = CsvUtils.OpenCSV<string>(Const.CONFIG_PATH + "text_name.csv", "key");
        var robots = texts.Where(text => text.Key.StartsWith(Const.ROBOT_NAME_KEY, StringComparison.Ordinal))
            .SelectMany(text => text.Value.Values.OfType<string>()).Select(TextSanitizer.GetSkeleton).ToList();
        Assert.All(ResouceUtils.LoadLines($"{Const.CONFIG_PATH}nickname_zh_CN.txt"), IsGood);
        Assert.All(ResouceUtils.LoadLines($"{Const.CONFIG_PATH}nickname_en_US.txt"), IsGood);

        void IsGood(string name)
        {
            Assert.True(IllegalWordManager.Instance.IsValidName(name));
            Assert.Equal(0, TextUtils.CheckLength(name));
            // Nobody may be called like a robot.
            Assert.DoesNotContain(robots, robot => TextSanitizer.AreConfusable(robot, TextSanitizer.GetSkeleton(name)));
        }
    }
}
