/*
 * Checks how RobotTalkText types a line letter by letter, repeats its tail and reports its end.
 * Line builds the component on a bare canvas, and the tests advance Loop by hand, so the time is
 * exact and no game or server is needed. The end events are collected in log.
 */
using Client;
using Engine;
using EngineTests;

namespace ClientTests.Lobby;

public sealed class TalkTextTests : EngineTest
{
    readonly List<string> log = [];

    RobotTalkText Line(string content, Action<RobotTalkText> set)
    {
        var line = new SceneObject("line", new SceneObject("canvas")).Add<Text>().Obj.Add<RobotTalkText>();
        line.myContent = content;
        line.myTalkSpeed = 10;
        set(line);
        // The handler is attached before Init and Talk, and the settings of the case are applied
        // before them too, so that an early end isn't missed.
        line.OnTalkEnd += input => log.Add(input ? "ended by the player" : "ended");
        line.Init();
        line.Talk();
        return line;
    }

    static string Shown(RobotTalkText line) => line.Obj.Get<Text>()!.Content;

    /// <summary>At ten letters a second, and ten letters of the tail.</summary>
    [Theory]
    [InlineData("Hello", 0, 0, 0.31, "Hel", "")]
    [InlineData("Hello", 0, 0, 0.6, "Hello", "ended")]
    [InlineData("Wait...", 3, 0, 0.45, "Wait.", "ended")]
    [InlineData("Wait...", 3, 0, 0.55, "Wait..", "ended")]
    [InlineData("Wait...", 3, 2, 0.8, "Wait.", "")]
    [InlineData("Wait...", 3, 2, 1.2, "Wait...", "ended")]
    [InlineData("Hello", 0, 1, 5, "Hello", "")]
    public void A_line_is_typed_and_its_tail_again_and_again(string content, int tail, int count, double seconds, string shown, string told)
    {
        var line = Line(content, text => (text.myRepeatLastIndex, text.myRepeatSpeed, text.myRepeatCount) = (tail, 10, count));
        // Stopping at half a step keeps rounding errors from adding or losing one: 0.31 seconds
        // are 31 steps, which type three letters.
        for (var left = seconds; left > 0.005; left -= 0.01) Loop.Step(0.01);
        Assert.Equal((shown, told), (Shown(line), string.Join(", ", log)));
    }

    [Fact]
    public void A_line_without_speed_is_there_at_once_and_stands_still_without_its_cursor_when_it_is_stopped()
    {
        var line = Line("Name _", text => (text.myTalkSpeed, text.myRepeatLastIndex) = (0, 2));
        Loop.Step(0.01);
        Loop.Step(0.01);
        // The tail may be at any stage here, so only the fixed part is compared.
        Assert.StartsWith("Name", Shown(line));
        Assert.Equal(["ended"], log);
        line.StopRepeat(true);
        // The tail is " _", but only its last character goes, and the blank stays.
        Assert.Equal("Name ", Shown(line));
        line.FireTalkEnd(true);
        Assert.Equal(["ended", "ended by the player"], log);
    }
}
