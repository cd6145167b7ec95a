/*
 * Checks how UGUIEventListener turns pointer input into press, release and click events. The
 * constructor attaches handlers to a box 400 wide, and they write to the log in the order in which
 * they are called. Each test sends pointer input and compares the whole log, so missing, extra or
 * misplaced events all fail.
 */
using Client;
using Engine;

namespace ClientTests.Framework;

public sealed class ListenerTests : InterfaceTest
{
    readonly List<string> log = [];
    readonly SceneObject box;

    public ListenerTests()
    {
        box = AddBox("box", canvas, 0, 0, 400, 200);
        var listener = UGUIEventListener.Get(box);
        Assert.Same(listener, UGUIEventListener.Get(box));
        listener.onClick += go => log.Add("click " + go.Name);
        listener.onPress += (_, down, _) => log.Add(down ? "down" : "up");
    }

    [Theory]
    [InlineData("down, up, click box", 0)]
    [InlineData("down, up, click box", 60, 0)]
    [InlineData("down, up, click box", 100)]
    [InlineData("down, up", 101)]
    [InlineData("down, up", 150)]
    [InlineData("down, up", 300)]
    [InlineData("down, up, click box", 300, 20)]
    public void A_click_is_a_release_near_the_press(string expected, params int[] path)
    {
        // The press is at 0, and only the distance of the release counts: 100 is still a click and
        // 101 is not, though both are on the box. Going to 300 and back to 20 is a click as well.
        SendPointer(InputKind.PointerDown);
        foreach (var x in path) SendPointer(InputKind.PointerMove, x);
        SendPointer(InputKind.PointerUp, path[^1]);
        Loop.Step(0.02);
        Assert.Equal(expected, string.Join(", ", log));
    }

    [Fact]
    public void A_click_on_an_element_in_a_button_is_only_for_the_element()
    {
        var around = AddBox("around", canvas, 0, 0, 500, 300);
        around.Add<Button>().Clicked += () => log.Add("click around");
        box.Parent = around;
        Click(10);
        // The box ends at 200 and the button at 250, so this click hits the button alone.
        Click(230);
        Assert.Equal("down, up, click box, click around", string.Join(", ", log));
    }

    [Fact]
    public void A_handler_can_remove_itself()
    {
        var listener = UGUIEventListener.Get(box);
        listener.onClick += Once;
        listener.onClickExt += (_, pointer) => log.Add($"at {pointer.Position.X}");
        Click(10);
        Click(20);
        Assert.Equal("down, up, click box, once, at 650, down, up, click box, at 660", string.Join(", ", log));

        void Once(SceneObject go)
        {
            log.Add("once");
            // Removing a handler during the call must not skip the next one, which still logs 650:
            // the screen centre, 640, plus 10.
            listener.onClick -= Once;
        }
    }
}
