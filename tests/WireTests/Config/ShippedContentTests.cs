using Common;

namespace WireTests.Config;

public class ShippedContentTests
{
    [Fact]
    public void The_shipped_content_has_no_problems() => Assert.Equal("", string.Join("\n", ConfigCheck.Run()));
}
