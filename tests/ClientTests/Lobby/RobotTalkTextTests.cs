/*
 * Types a line of text in a bare scene, without a running game, and checks what is shown and which
 * end events arrive. CreateLine builds the line and starts it, Loop.Step moves time forward, and
 * the handler notes each end in log, which the tests then compare.
 */
using Client;
using Engine;

namespace ClientTests.Lobby;

public sealed class RobotTalkTextTests : EngineTest
{
    readonly List<string> log = [];

    /// <summary>
    /// The configure action runs after the defaults, so it can replace the speed of 10. The handler
    /// is attached before Talk, so that even a line that ends at once is logged.
    /// </summary>
    RobotTalkText CreateLine(string content, Action<RobotTalkText> configure)
    {
        var line = new SceneObject("line", new SceneObject("canvas")).Add<Text>().Obj.Add<RobotTalkText>();
        line.myContent = content;
        line.myTalkSpeed = 10;
        configure(line);
        line.OnTalkEnd += byPlayer => log.Add(byPlayer ? "ended by the player" : "ended");
        line.Init();
        line.Talk();
        return line;
    }

    static string Shown(RobotTalkText line) => line.Obj.Get<Text>()!.Content;

    /// <summary>The line is typed at ten characters per second, and its tail is repeated at the same speed.</summary>
    [Theory]
    [InlineData("Hello", 0, 0, 0.31, "Hel", "")]
    [InlineData("Hello", 0, 0, 0.6, "Hello", "ended")]
    [InlineData("Wait...", 3, 0, 0.45, "Wait.", "ended")]
    [InlineData("Wait...", 3, 0, 0.55, "Wait..", "ended")]
    [InlineData("Wait...", 3, 2, 0.8, "Wait.", "")]
    [InlineData("Wait...", 3, 2, 1.2, "Wait...", "ended")]
    [InlineData("Hello", 0, 1, 5, "Hello", "")]
    public void A_line_is_typed_and_its_tail_is_repeated(
        string content, int tail, int count, double seconds, string shown, string expectedLog)
    {
        var line = CreateLine(content, text => (text.myRepeatLastIndex, text.myRepeatSpeed, text.myRepeatCount) = (tail, 10, count));
        // Stopping at half a step absorbs the rounding errors of the subtraction: 0.31 seconds
        // make 31 steps.
        for (var left = seconds; left > 0.005; left -= 0.01) Loop.Step(0.01);
        Assert.Equal((shown, expectedLog), (Shown(line), string.Join(", ", log)));
    }

    [Fact]
    public void A_line_without_a_typing_speed_appears_immediately_and_loses_its_cursor_when_stopped()
    {
        var line = CreateLine("Name _", text => (text.myTalkSpeed, text.myRepeatLastIndex) = (0, 2));
        Loop.Step(0.01);
        Loop.Step(0.01);
        Assert.StartsWith("Name", Shown(line));
        Assert.Equal(["ended"], log);
        line.StopRepeat(true);
        Assert.Equal("Name ", Shown(line));
        // The argument reaches the handler as byPlayer, and the event fires although the line has
        // already ended.
        line.FireTalkEnd(true);
        Assert.Equal(["ended", "ended by the player"], log);
    }
}
