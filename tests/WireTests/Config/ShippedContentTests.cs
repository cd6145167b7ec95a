using Common;

namespace WireTests.Config;

public class ShippedContentTests
{
    [Fact]
    public void The_shipped_content_has_no_problems()
    {
        var problems = ConfigCheck.Run();
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }
}
