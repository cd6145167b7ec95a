/*
 * Tests the word filter, the comparison of names that look alike, and the nickname lists in the
 * game's content. The filter test gives a fresh IllegalWordManager a small list of its own. The
 * nickname test instead loads the shared instance and the files under Const.CONFIG_PATH, so a bad
 * entry in that data makes it fail.
 */
using Common;

namespace RulesTests;

public class WordTests
{
    [Theory]
    [InlineData("xabcdy", "x****y")]
    [InlineData("xabcy", "x**cy")]
    [InlineData("ABxaBab", "ABxaB**")]
    [InlineData("你好坏蛋！", "你好**！")]
    [InlineData("a b", "a b")]
    [InlineData("", "")]
    public void Forbidden_words_are_replaced_with_asterisks(string text, string shown)
    {
        // The duplicate, the blank line, the spaces and the mixed line endings must not matter. In
        // "xabcdy" both "ab" and "abcd" match at the same place and the longer one wins; "xabcy"
        // falls back to "ab".
        using var content = new TestContent(("illegal_word.txt", "ab\r\n abcd \n\nab\n坏蛋\n"));
        var words = new IllegalWordManager();
        words.Init();
        Assert.Equal(shown, words.FiltrateSensitiveWord(text));
        Assert.Equal(text == shown, words.IsValidWord(text));
        // The name contains none of the listed words, so IsValidName must check more than the
        // list.
        Assert.False(words.IsValidName("Pip;"));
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
    public void Names_that_look_alike_are_confusable(string name, string other, bool areConfusable) =>
        Assert.Equal(areConfusable, TextSanitizer.AreConfusable(TextSanitizer.GetSkeleton(name), TextSanitizer.GetSkeleton(other)));

    [Fact]
    public void All_suggested_nicknames_are_valid()
    {
        IllegalWordManager.Instance.Init();
        var texts = CsvUtils.OpenCSV<string>(Const.CONFIG_PATH + "text_name.csv", "key");
        // Robots' names count in whatever language column they stand.
        var robots = texts.Where(text => text.Key.StartsWith(Const.ROBOT_NAME_KEY, StringComparison.Ordinal))
            .SelectMany(text => text.Value.Values.OfType<string>()).Select(TextSanitizer.GetSkeleton).ToList();
        Assert.All(ResouceUtils.LoadLines($"{Const.CONFIG_PATH}nickname_zh_CN.txt"), AssertValid);
        Assert.All(ResouceUtils.LoadLines($"{Const.CONFIG_PATH}nickname_en_US.txt"), AssertValid);

        void AssertValid(string name)
        {
            Assert.True(IllegalWordManager.Instance.IsValidName(name));
            Assert.Equal(0, TextUtils.CheckLength(name));
            // No player may have the name of a robot.
            Assert.DoesNotContain(robots, robot => TextSanitizer.AreConfusable(robot, TextSanitizer.GetSkeleton(name)));
        }
    }
}
