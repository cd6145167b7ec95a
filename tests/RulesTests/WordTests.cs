using Common;

namespace RulesTests;

public class WordTests
{
    [Theory]
    [InlineData("xabcdy", "x****y")]
    [InlineData("xabcy", "x**cy")]
    [InlineData("ABab", "AB**")]
    [InlineData("你好坏蛋！", "你好**！")]
    [InlineData("a b", "a b")]
    [InlineData("", "")]
    public void Forbidden_words_are_starred(string text, string shown)
    {
        using var content = new TestContent(("illegal_word.txt", "ab\r\n abcd \n\nab\n坏蛋\n"));
        var words = new IllegalWordManager();
        words.Init();
        Assert.Equal(shown, words.FiltrateSensitiveWord(text));
        Assert.Equal(text == shown, words.IsValidWord(text));
        Assert.False(words.IsValidName("Pip;"));
    }

    [Fact]
    public void All_nicknames_that_are_offered_are_good()
    {
        IllegalWordManager.Instance.Init();
        foreach (var language in new[] { "zh_CN", "en_US" })
            Assert.All(ResouceUtils.LoadLines($"{Const.CONFIG_PATH}nickname_{language}.txt"),
                name => Assert.True(IllegalWordManager.Instance.IsValidName(name) && TextUtils.CheckLength(name) == 0, name));
    }
}
