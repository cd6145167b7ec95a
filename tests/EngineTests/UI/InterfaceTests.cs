/*
 * Sends made-up pointer and key events to interface elements and checks what they do, and where
 * layouts put elements and break text. The constructor sets up a screen of 1280 x 720 with a
 * canvas; Box adds elements whose positions count from the middle of their parent, y upwards. Do
 * only queues an event, which takes effect when the loop next runs, so tests run the loop before
 * they look at the result. Click, Type and Keys do both.
 */
using System.Numerics;
using Engine;

namespace EngineTests;

public class InterfaceTests : EngineTest
{
    readonly SceneObject canvas;

    public InterfaceTests()
    {
        // Replaces the empty folder that the base class has just set; its Dispose puts the shipped
        // files back. Templates saved with Write still go to that folder, so tests of this class
        // would not find them.
        Resources.Files = Base.ContentFiles.Shipped;
        Resources.Reset();
        // Do adds 640 and 360, half of this size, so the two must change together.
        Screen.Resize(1280, 720);
        canvas = new SceneObject("canvas");
        canvas.Add<Canvas>();
    }

    SceneObject Box(string name, SceneObject under, float x, float y, float width, float height)
    {
        var box = new SceneObject(name, under);
        box.Add<Image>();
        box.Area!.SizeDelta = new(width, height);
        box.Area.AnchoredPosition = new(x, y);
        return box;
    }

    /// <summary>Points are seen from the middle of the screen.</summary>
    static void Do(InputKind kind, float x = 0, float y = 0, Key key = Key.None, string text = "") =>
        Input.Push(new(kind, 0, new Vector2(640 + x, 360 + y), 0, key, text));

    /// <summary>
    /// Press and release are queued together, so they arrive in the same frame.
    /// </summary>
    static void Click(float x, float y)
    {
        Do(InputKind.PointerDown, x, y);
        Do(InputKind.PointerUp, x, y);
        Loop.Run(0.1);
    }

    [Fact]
    public void The_topmost_element_takes_the_click()
    {
        var log = new List<string>();
        var below = Box("below", canvas, 0, 0, 200, 200).Add<Button>();
        var above = Box("above", canvas, 80, 0, 100, 100).Add<Button>();
        below.Clicked += () => log.Add("below");
        above.Clicked += () => log.Add("above");
        // Below covers x from -100 to 100 and above from 30 to 130, so 0 hits only the lower
        // button and 80 hits both.
        Click(0, 0);
        Click(80, 0);
        // A button that is not interactable still covers the one below: this click reaches
        // neither. Only when it is inactive does the click fall through.
        above.Interactable = false;
        Click(80, 0);
        above.Obj.Active = false;
        Click(80, 0);
        Assert.Equal(["below", "above", "below"], log);
    }

    [Fact]
    public void A_quick_tap_is_seen_as_press_and_release()
    {
        Input.Push(new(InputKind.KeyDown, Key: Key.J));
        Input.Push(new(InputKind.KeyUp, Key: Key.J));
        // Both events are waiting, but the release is held back until the next step, or code that
        // asks once per frame would miss the key.
        Loop.Step(0.1);
        Assert.True(Input.WasPressed(Key.J) && Input.IsHeld(Key.J) && !Input.WasReleased(Key.J));
        Loop.Step(0.1);
        Assert.True(Input.WasReleased(Key.J) && !Input.IsHeld(Key.J));
    }

    [Fact]
    public void A_masked_part_of_a_list_feels_nothing_and_a_dragged_list_clicks_no_button()
    {
        var view = Box("view", canvas, 0, 0, 200, 100);
        view.Add<Mask>();
        var content = new SceneObject("content", view);
        // Disabled, so that it doesn't move the button from the place it is given below.
        content.Add<Row>().Enabled = false;
        (content.Area!.SizeDelta, content.Area.AnchorMin, content.Area.AnchorMax, content.Area.Pivot) = (new(200, 300), new(0.5f, 1), new(0.5f, 1), new(0.5f, 1));
        var scroll = view.Add<ScrollView>();
        scroll.Content = content;
        var clicks = 0;
        Box("button", content, 0, 100, 200, 100).Add<Button>().Clicked += () => clicks++;

        Loop.Step(0.1);
        // Position.Y is 1 at the top of the list and 0 at its bottom.
        Assert.Equal(new Vector2(1, 1), scroll.Position);
        Click(0, 0);
        Click(0, 90);
        Assert.Equal(1, clicks);
        Do(InputKind.PointerDown);
        Loop.Step(0.1);
        // The drag goes in several moves and frames; the content must have followed the pointer by
        // the full 60 at the end.
        Do(InputKind.PointerMove, 0, 40);
        Loop.Step(0.1);
        Do(InputKind.PointerMove, 0, 60);
        Loop.Step(0.1);
        Assert.Equal(60, content.Area.AnchoredPosition.Y, 0.1f);
        Do(InputKind.PointerUp, 0, 60);
        Loop.Run(3);
        Assert.Equal(1, clicks);
        // The list may glide on after the release, but not past its end: 300 of content in a view
        // of 100 leaves 200 to scroll.
        Assert.InRange(content.Area.AnchoredPosition.Y, 60, 200);
        scroll.Position = new(1, 0);
        Assert.Equal(200, content.Area.AnchoredPosition.Y, 0.1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void One_toggle_of_a_group_is_on_and_all_are_told_at_once()
    {
        var group = canvas.Add<ToggleGroup>();
        var told = new List<string>();
        var toggles = Enumerable.Range(0, 3).Select(i =>
        {
            var toggle = Box($"{i}", canvas, i * 100, 0, 80, 80).Add<Toggle>();
            toggle.Group = group;
            toggle.Changed += on => told.Add($"{i} {on}");
            return toggle;
        }).ToArray();
        toggles[0].IsOn = true;
        Click(100, 0);
        // The old toggle reports that it is off before the new one reports that it is on.
        Assert.Equal(["0 True", "0 False", "1 True"], told);
        // A click on the toggle that is on leaves it on, until the group allows that none is.
        Click(100, 0);
        Assert.True(toggles[1].IsOn);
        group.MayBeOff = true;
        Click(100, 0);
        Assert.Empty(group.On);
    }

    [Fact]
    public void A_field_takes_letters_keys_and_the_clipboard()
    {
        var box = Box("field", canvas, 0, 0, 300, 60);
        var shown = new SceneObject("text", box).Add<Text>();
        shown.Obj.Area!.Stretch();
        var field = box.Add<InputField>();
        (field.Shown, field.Limit) = (shown, 8);
        var ended = "";
        field.Ended += text => ended = text;
        // One step before the click, so that the field has been laid out when the pointer looks
        // for it.
        Loop.Step(0.1);
        Click(0, 0);
        Assert.True(field.IsFocused && TextInput.Wanted != null);
        Type("蛋黄ab");
        // Left puts the cursor between a and b, so Backspace removes the a.
        Keys(Key.Left, Key.Backspace);
        Assert.Equal("蛋黄b", field.Text);
        Do(InputKind.KeyDown, key: Key.LeftControl);
        // Selects and copies all three characters; End then drops the selection, so that the "!"
        // doesn't replace it.
        Keys(Key.A, Key.C, Key.End);
        Do(InputKind.KeyUp, key: Key.LeftControl);
        // The release of Control must be handled before more is typed, or the next keys would
        // count as shortcuts.
        Loop.Run(0.1);
        Keys(Key.End);
        Type("!");
        Do(InputKind.KeyDown, key: Key.LeftControl);
        // The first paste makes 4 + 3 = 7 characters. The second has room for only one more under
        // the limit of 8 and is cut, not refused.
        Keys(Key.V, Key.V);
        Assert.Equal("蛋黄b!蛋黄b蛋", field.Text);
        Do(InputKind.KeyUp, key: Key.LeftControl);
        Loop.Run(0.1);
        Keys(Key.Enter);
        Assert.False(field.IsFocused);
        Assert.Equal(field.Text, ended);
        Assert.Null(TextInput.Wanted);
        Assert.Empty(Errors);

        static void Type(string text)
        {
            Do(InputKind.Text, text: text);
            Loop.Run(0.1);
        }

        static void Keys(params Key[] keys)
        {
            foreach (var key in keys)
            {
                Do(InputKind.KeyDown, key: key);
                Do(InputKind.KeyUp, key: key);
                // A key's release is seen a frame after its press, so each key gets time of its
                // own.
                Loop.Run(0.1);
            }
        }
    }

    [Fact]
    public void Lines_break_where_a_reader_would_break_them()
    {
        var text = new SceneObject("text", canvas).Add<Text>();
        text.Style = "dialog";
        Assert.Equal(["one two", "three"], Lines("one two three", "one two thr"));
        // Four characters fit, but a line may not start with a comma, so the character before it
        // moves down too.
        Assert.Equal(["撞倒玩", "具，抢走", "星星！"], Lines("撞倒玩具，抢走星星！", "撞倒玩具"));
        Assert.Equal(["a", "", "b"], Lines("a\n\nb", "wide enough"));
        // Known tags vanish from the plain text, and unknown ones stay as they were typed.
        text.Content = "<color=#FF0000>red</color> <b>fat</b> <nonsense>";
        Assert.Equal("red fat <nonsense>", text.Layout.Plain);
        text.Content = RichText.Escape("<b>Bob");
        Assert.Equal("<b>Bob", text.Layout.Plain);

        List<string> Lines(string content, string asWideAs)
        {
            (text.Content, text.Wrap) = (asWideAs, true);
            // Measures the sample text without a limit on its width, so it must still be the
            // content here. The extra 1 keeps rounding from breaking a line that just fits.
            text.Obj.Area!.SizeDelta = new(text.Measure(float.PositiveInfinity).X + 1, 200);
            text.Content = content;
            return [.. text.Layout.Lines.Select(line => text.Layout.Plain.Substring(line.Start, line.Length))];
        }
    }

    [Fact]
    public void Rows_columns_and_grids_place_their_elements()
    {
        var row = Box("row", canvas, 0, 0, 320, 50);
        var layout = row.Add<Row>();
        (layout.Spacing, layout.Fill) = (20, true);
        Box("a", row, 0, 0, 10, 10);
        Box("b", row, 0, 0, 10, 10);
        Loop.Step(0.1);
        // (320 - 20) / 2 = 150 for each, with the middles at -160 + 75 = -85 and at 85.
        Assert.Equal([(-85, 150), (85, 150)], row.Children.Select(c => ((int)c.LocalPosition.X, (int)c.Area!.Width)));
        row.Children[0].Add<LayoutItem>().Width = 10;
        row.Children[1].Add<LayoutItem>().Grow = 1;
        Loop.Step(0.1);
        // The fixed element keeps 10 and the growing one takes the rest, 320 - 10 - 20 = 290; its
        // middle is at -160 + 30 + 145 = 15.
        Assert.Equal([(-155, 10), (15, 290)], row.Children.Select(c => ((int)c.LocalPosition.X, (int)c.Area!.Width)));

        var grid = Box("grid", canvas, 0, 0, 250, 0);
        var cells = grid.Add<Grid>();
        (cells.Cell, cells.Spacing, cells.FitHeight) = (new(100, 50), new(10, 10), true);
        for (var i = 0; i < 5; i++) Box("cell", grid, 0, 0, 1, 1);
        Loop.Step(0.1);
        // Two columns fit, as 100 + 10 + 100 = 210 but three need 320. Five cells make three rows:
        // 3 · 50 + 2 · 10 = 170.
        Assert.Equal(170, grid.Area!.Height);
        // The fifth cell is the first of the third row: x = -125 + 50 and y = 85 - 2 · 60 - 25.
        Assert.Equal(new Vector3(-75, -60, 0), grid.Children[4].LocalPosition);
        Assert.Empty(Errors);
    }
}
