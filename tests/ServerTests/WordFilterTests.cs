using Server;

namespace ServerTests;

public class WordFilterTests
{
    [Theory]
    [InlineData("What the fUck?", "What the ****?")]
    [InlineData("fucking", "****ing")]
    [InlineData("DerNazi88", "Der****88")]
    [InlineData("傻B傻b", "****")]
    [InlineData("Nazia and SIRIPORN7", "Nazia and SIRIPORN7")]
    [InlineData("NaziaNazi", "****a****")]
    public void Forbidden_words_are_masked_unless_they_are_part_of_an_allowed_word(string text, string shown)
    {
        var filter = new WordFilter();
        Assert.Equal((shown, text == shown), (filter.Mask(text), filter.IsValid(text)));
    }
}
