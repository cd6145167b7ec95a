/*
 * Feeds pointer and key events to a canvas of overlapping elements and compares what each element
 * was told with what it should hear. SendInput and Input.Push only queue events, and a step of the
 * loop hands them out, so whether events share a frame is decided by where the tests step. Two
 * tests need no canvas: they ask the click filters directly, one with X11 times and one with a
 * clock that moves only when told.
 */
using System.Numerics;
using Base;
using Engine;

namespace EngineTests;

/// <summary>Which elements receive the events of pointers and keys.</summary>
public class PointerTests : CanvasTest
{
    [Fact]
    public void The_topmost_element_takes_the_click()
    {
        var log = new List<string>();
        var below = AddBox("below", canvas, 0, 0, 200, 200).Add<Button>();
        var above = AddBox("above", canvas, 80, 0, 100, 100).Add<Button>();
        below.Clicked += () => log.Add("below");
        above.Clicked += () => log.Add("above");
        Click(0, 0);
        Click(80, 0);
        // The disabled button goes on taking the clicks that hit it, so the third click is missing
        // from the log; the fourth finds it inactive and reaches the lower one.
        above.Interactable = false;
        Click(80, 0);
        above.Obj.Active = false;
        Click(80, 0);
        Assert.Equal(["below", "above", "below"], log);
    }

    [Fact]
    public void A_button_is_no_longer_hovered_when_the_mouse_has_left_the_window()
    {
        var button = AddBox("button", canvas, 0, 0, 200, 200).Add<Button>();
        SendInput(InputKind.PointerMove);
        Loop.Step(0.1);
        Assert.True(button.IsHovered);
        // Leaving the window comes without a position, so the hover must end although the last
        // known point is still on the button.
        Input.Push(new(InputKind.PointerLeave));
        Loop.Run(0.3);
        Assert.False(button.IsHovered);
        SendInput(InputKind.PointerMove);
        Loop.Step(0.1);
        Assert.True(button.IsHovered);
    }

    [Fact]
    public void A_key_that_is_tapped_within_a_frame_is_seen_as_pressed_and_then_released()
    {
        Input.Push(new(InputKind.KeyDown, Key: Key.J));
        Input.Push(new(InputKind.KeyUp, Key: Key.J));
        // If both events took effect in this step, the key would never be seen as held.
        Loop.Step(0.1);
        Assert.True(Input.WasPressed(Key.J));
        Assert.True(Input.IsHeld(Key.J));
        Assert.False(Input.WasReleased(Key.J));
        Loop.Step(0.1);
        Assert.True(Input.WasReleased(Key.J));
        Assert.False(Input.IsHeld(Key.J));
    }

    [Fact]
    public void The_masked_part_of_a_list_ignores_clicks_and_dragging_a_list_clicks_no_button()
    {
        var view = AddBox("view", canvas, 0, 0, 200, 100);
        view.Add<Mask>();
        var content = new SceneObject("content", view);
        content.Add<Row>().Enabled = false;
        content.Area!.SizeDelta = new(200, 300);
        // The content hangs from the top edge of the view: its anchors and its pivot are all at
        // the middle of the top.
        content.Area.AnchorMin = content.Area.AnchorMax = content.Area.Pivot = new(0.5f, 1);
        var scroll = view.Add<ScrollView>();
        scroll.Content = content;
        var clicks = 0;
        AddBox("button", content, 0, 100, 200, 100).Add<Button>().Clicked += () => clicks++;

        Loop.Step(0.1);
        Assert.Equal(new Vector2(1, 1), scroll.Position);
        Click(0, 0);
        Click(0, 90);
        Assert.Equal(1, clicks);
        SendInput(InputKind.PointerDown);
        Loop.Step(0.1);
        // Once these moves have become a drag of the list, the release over the button no longer
        // counts as a click on it.
        SendInput(InputKind.PointerMove, 0, 40);
        Loop.Step(0.1);
        SendInput(InputKind.PointerMove, 0, 60);
        Loop.Step(0.1);
        Assert.Equal(60, content.Area.AnchoredPosition.Y, 0.1f);
        SendInput(InputKind.PointerUp, 0, 60);
        Loop.Run(3);
        Assert.Equal(1, clicks);
        Assert.InRange(content.Area.AnchoredPosition.Y, 60, 200);
        scroll.Position = new(1, 0);
        // The bottom of the list: 300 of content less the 100 that the view shows.
        Assert.Equal(200, content.Area.AnchoredPosition.Y, 0.1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Quick_clicks_are_never_lost_however_fast_the_mouse_moves_on()
    {
        var list = AddBox("list", canvas, 0, 0, 1000, 600);
        var scroll = list.Add<ScrollView>();
        scroll.Content = AddBox("content", list, 0, 0, 1000, 600);
        var clicks = new int[5];
        for (var i = 0; i < clicks.Length; i++)
        {
            // A copy for each round. The handlers would otherwise share i, which is 5 by the time
            // they run, outside the array.
            var index = i;
            AddBox($"{i}", scroll.Content, i * 100 - 200, 0, 80, 80).Add<Button>().Clicked += () => clicks[index]++;
        }
        // All events come in a single frame, as after a moment in which the game was busy.
        for (var i = 0; i < 20; i++)
        {
            // Goes through the five buttons at -200, -100, 0, 100 and 200 four times, so each gets
            // 4 clicks.
            var x = i % 5 * 100 - 200;
            SendInput(InputKind.PointerMove, x);
            SendInput(InputKind.PointerDown, x);
            SendInput(InputKind.PointerUp, x);
        }
        Loop.Run(1);
        Assert.Equal([4, 4, 4, 4, 4], clicks);
        // The pointer jumps far between clicks but never while pressed, so the list must not take
        // it for a drag.
        Assert.Equal(default, scroll.Content.Area!.AnchoredPosition);
    }

    /// <summary>Each event is a press (+) or release (-) of a button at an X11 time in milliseconds.</summary>
    [Theory]
    [InlineData("the window manager passes a short click on after its release", "+1@500 -1@512 +1@500 -1@512", "+1@500 -1@512")]
    [InlineData("the same with a double click", "+1@500 -1@512 +1@600 -1@612 +1@500 -1@512 +1@600 -1@612", "+1@500 -1@512 +1@600 -1@612")]
    [InlineData("two buttons at the same time", "+1@500 +3@500 -1@512 -3@512", "+1@500 +3@500 -1@512 -3@512")]
    [InlineData("clicks without a time", "+1@0 -1@0 +1@0 -1@0", "+1@0 -1@0 +1@0 -1@0")]
    [InlineData("the time starts again at 0", "+1@3000000000 -1@3000000012 +1@7 -1@9", "+1@3000000000 -1@3000000012 +1@7 -1@9")]
    public void A_click_that_X11_reports_twice_counts_once(string situation, string reported, string expected)
    {
        using var filter = new RepeatedClickFilter();
        // "+1@500" is read as sign, one digit for the button, and the time from the fourth
        // character on. The time is a uint, as 3000000000 doesn't fit an int. The filter remembers
        // what it has seen and Where runs only when its result is read, so read the result once
        // and before the filter is disposed.
        var counted = reported.Split(' ').Where(input =>
        {
            var (button, time) = (input[1] - '0', uint.Parse(input[3..]));
            return !filter.IsRepeated(button, input[0] == '+', time);
        });
        // Not Assert.Equal, because this form can name the situation when it fails.
        Assert.True(expected == string.Join(' ', counted), situation);
    }

    [Fact]
    public void A_new_scene_gets_clicks_only_after_the_player_could_see_it()
    {
        var clock = new ManualClock();
        // The clock is set before the filter is created and the scene loaded, so that the time of
        // both is under the test's control.
        Loop.Reset(clock);
        Write("Scene/Room", "<Object/>");
        using var filter = new EarlyClickFilter();
        Assert.False(filter.IsTooEarly);
        Scenes.Load("Room");
        Loop.Step(0.1);

        // Loading and drawing the scene for the first time can take long.
        for (var frame = 0; frame < 2; frame++)
        {
            // Two slow frames of a second each don't use up the waiting time, because it counts
            // only from the second Poll. After that, 0.2 seconds are too few and 0.4 are enough.
            clock.Advance(1);
            Assert.True(filter.IsTooEarly);
            filter.Poll();
        }
        clock.Advance(0.2);
        Assert.True(filter.IsTooEarly);
        clock.Advance(0.2);
        Assert.False(filter.IsTooEarly);
    }

    /// <summary>
    /// Writes down presses, releases and hovers in their order. It takes no part in drags, which
    /// leaves them to the list around it.
    /// </summary>
    sealed class Listener : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
    {
        public readonly List<string> Heard = [];

        public void PointerPressed(PointerEvent pointer) => Heard.Add("down");
        public void PointerReleased(PointerEvent pointer) => Heard.Add("up");
        public void PointerEntered(PointerEvent pointer) => Heard.Add("enter");
        public void PointerExited(PointerEvent pointer) => Heard.Add("leave");
    }

    [Fact]
    public void An_element_that_gets_the_start_of_a_press_or_hover_also_gets_its_end()
    {
        var list = AddBox("list", canvas, 0, 0, 400, 400);
        var scroll = list.Add<ScrollView>();
        scroll.Content = AddBox("content", list, 0, 0, 400, 400);
        var row = AddBox("row", scroll.Content, 0, 0, 100, 100).Add<Listener>();
        // The icon has no listener of its own, so what happens on it goes to the row that holds
        // it.
        var icon = AddBox("icon", row.Obj, 0, 0, 50, 50);
        SendInput(InputKind.PointerMove);
        SendInput(InputKind.PointerDown);
        Loop.Step(0.1);
        SendInput(InputKind.PointerMove, 0, 20);
        Loop.Step(0.1);
        // The list has taken over the drag, so the row gets the release.
        Assert.Equal(["enter", "down", "up"], row.Heard);
        // The row has already had its release, so the real one must not reach it again.
        SendInput(InputKind.PointerUp, 0, 20);
        Loop.Step(0.1);
        // The element under the pointer disappears, yet the row that was told of the hover must
        // still hear that it ended.
        icon.Destroy();
        Loop.Step(0.1);
        SendInput(InputKind.PointerMove, 600, 300);
        Loop.Step(0.1);
        Assert.Equal(["enter", "down", "up", "leave"], row.Heard);
        SendInput(InputKind.PointerDown);
        SendInput(InputKind.PointerMove, 0, 50);
        Loop.Step(0.1);
        Assert.True(scroll.IsDragging);
        // Switching the canvas off ends the drag at once, without a step of the loop.
        canvas.Active = false;
        Assert.False(scroll.IsDragging);
    }

    [Fact]
    public void Pointers_pass_through_a_group_that_is_no_target()
    {
        var clicks = 0;
        AddBox("below", canvas, 0, 0, 200, 200).Add<Button>().Clicked += () => clicks++;
        // Added last, so it lies above the button and takes the first click. Once it is no target,
        // the second click gets through, which makes 1.
        var group = AddBox("veil", canvas, 0, 0, 400, 400).Add<Group>();
        Click(0, 0);
        group.Target = false;
        Click(0, 0);
        Assert.Equal(1, clicks);
    }
}
