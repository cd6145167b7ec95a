using System.Numerics;
using Engine;

namespace EngineTests;

/// <summary>Buttons, fields, lists, texts and layouts.</summary>
public class WidgetTests : CanvasTest
{
    public WidgetTests() => UseShippedContent();

    [Fact]
    public void One_toggle_of_a_group_is_on_and_changes_are_reported_immediately()
    {
        var group = canvas.Add<ToggleGroup>();
        var changes = new List<string>();
        var toggles = Enumerable.Range(0, 3).Select(MakeToggle).ToArray();
        toggles[0].IsOn = true;
        Click(100, 0);
        Assert.Equal(["0 True", "0 False", "1 True"], changes);
        Click(100, 0);
        Assert.True(toggles[1].IsOn);
        group.MayBeOff = true;
        Click(100, 0);
        Assert.Empty(group.SelectedToggles);

        Toggle MakeToggle(int i)
        {
            var toggle = AddBox($"{i}", canvas, i * 100, 0, 80, 80).Add<Toggle>();
            toggle.Group = group;
            toggle.Changed += on => changes.Add($"{i} {on}");
            return toggle;
        }
    }

    [Fact]
    public void A_text_field_handles_text_keys_and_the_clipboard()
    {
        var box = AddBox("field", canvas, 0, 0, 300, 60);
        var shown = new SceneObject("text", box).Add<Text>();
        shown.Obj.Area!.Stretch();
        var field = box.Add<InputField>();
        field.Shown = shown;
        field.Limit = 8;
        var ended = "";
        field.EditingFinished += text => ended = text;
        Loop.Step(0.1);
        Click(0, 0);
        Assert.True(field.IsFocused && TextInput.InputArea != null);
        Type("蛋黄ab");
        Press(Key.Left, Key.Backspace);
        Assert.Equal("蛋黄b", field.Text);
        SendInput(InputKind.KeyDown, key: Key.LeftControl);
        Press(Key.A, Key.C, Key.End);
        SendInput(InputKind.KeyUp, key: Key.LeftControl);
        Loop.Run(0.1);
        Press(Key.End);
        Type("!");
        SendInput(InputKind.KeyDown, key: Key.LeftControl);
        Press(Key.V, Key.V);
        Assert.Equal("蛋黄b!蛋黄b蛋", field.Text);
        SendInput(InputKind.KeyUp, key: Key.LeftControl);
        Loop.Run(0.1);
        Press(Key.Enter);
        Assert.False(field.IsFocused);
        Assert.Equal(field.Text, ended);
        Assert.Null(TextInput.InputArea);

        // A disabled field accepts no text.
        field.Interactable = false;
        Click(0, 0);
        Type("?");
        Assert.Equal(("蛋黄b!蛋黄b蛋", false), (field.Text, Focus.IsTyping));
        field.Interactable = true;

        // Escape restores the text that was there before.
        ended = "";
        Click(0, 0);
        Press(Key.Backspace, Key.Backspace, Key.Escape);
        Assert.Equal("蛋黄b!蛋黄b蛋", ended);
        Assert.False(field.IsFocused);

        // Text that an input method is still composing is shown where it will be inserted, and hidden in a secret field.
        field.TakeFocus();
        Compose("tu'si");
        Assert.Equal("tu'si", shown.Content);
        field.Secret = true;
        Compose("tusi");
        Assert.Equal("●●●●", shown.Content);
        Compose("");
        Type("吐司");
        Assert.Equal(("吐司", "●●"), (field.Text, shown.Content));

        // On macOS, the Escape key that ends the composition is reported as well. It isn't meant for the field.
        Compose("ji");
        Input.Push(new(InputKind.KeyDown, Key: Key.Escape));
        Compose("");
        Assert.Equal(("吐司", true), (field.Text, field.IsFocused));
        Assert.Empty(Errors);

        void Compose(string text)
        {
            Input.Push(new(InputKind.Composition, Text: text));
            Loop.Run(0.1);
        }
    }

    [Fact]
    public void Tab_moves_from_field_to_field_and_skips_covered_ones()
    {
        var fields = Enumerable.Range(0, 4).Select(MakeField).ToArray();
        fields[1].Interactable = false;
        AddBox("cover", canvas, 0, 0, 80, 40);
        Click(-200, 0);
        Press(Key.Tab);
        Assert.True(fields[3].IsFocused);
        Press(Key.Tab);
        Assert.True(fields[0].IsFocused);

        InputField MakeField(int i)
        {
            var field = AddBox($"{i}", canvas, i * 100 - 200, 0, 80, 40).Add<InputField>();
            field.Shown = new SceneObject("text", field.Obj).Add<Text>();
            return field;
        }
    }

    [Fact]
    public void Each_button_can_be_reached_and_pressed_with_the_keyboard()
    {
        var pressed = "";
        var buttons = Enumerable.Range(0, 3).Select(i => MakeButton(i, canvas)).ToArray();
        Press(Key.Tab, Key.Enter, Key.Tab, Key.Enter);
        Assert.Equal("01", pressed);
        Assert.True(buttons[1].Obj.Children[0] is { Name: "Ring", Active: true });
        Assert.False(buttons[0].Obj.Children[0].Active);

        // The button under a resting mouse doesn't look chosen as well, until the mouse moves.
        SendInput(InputKind.PointerMove);
        Loop.Run(0.1);
        Assert.True(buttons[2].IsHovered);
        Press(Key.Tab, Key.Tab);
        Assert.Equal((buttons[0].Obj, false), (Focus.Current, buttons[2].IsHovered));
        SendInput(InputKind.PointerMove, 1);
        Loop.Run(0.1);
        Assert.True(buttons[2].IsHovered);

        // A button that is covered by a window can't be pressed, and Tab continues in the window.
        var window = AddBox("window", canvas, 0, 0, 600, 300);
        MakeButton(3, window);
        Press(Key.Enter, Key.Tab, Key.Enter);
        Assert.Equal("013", pressed);
        window.Active = false;
        Loop.Run(0.1);
        Assert.Null(Focus.Current);

        // A click shows that the player has a mouse.
        Press(Key.Tab);
        Click(300, 300);
        Assert.Null(Focus.Current);
        Assert.Empty(Errors);

        Button MakeButton(int i, SceneObject parent)
        {
            var button = AddBox($"{i}", parent, i * 100 - 200, 0, 80, 40).Add<Button>();
            button.Ring = Resources.Find<Sprite>("sprites/btn-ring");
            button.Clicked += () => pressed += i;
            return button;
        }
    }

    [Fact]
    public void Arrow_keys_reach_each_button_of_a_list_and_bring_it_into_view()
    {
        var view = AddBox("view", canvas, 0, 0, 220, 200);
        view.Add<Mask>();
        var scroll = view.Add<ScrollView>();
        scroll.Content = AddBox("content", view, 0, 0, 220, 500);
        for (var i = 0; i < 10; i++)
        {
            var button = AddBox($"{i}", scroll.Content, i % 2 * 100 - 50, 200 - i / 2 * 100, 80, 80).Add<Button>();
            button.Ring = Resources.Find<Sprite>("sprites/btn-ring");
        }
        scroll.Position = new(0, 1);
        Press(Key.Tab, Key.Down, Key.Down, Key.Down, Key.Right);
        Assert.Equal("7", Focus.Current!.Name);
        Assert.InRange(Focus.Current.Position.Y, -60, 60);
        // At the end of the list the focus stays where it is, and the way back leads over the same buttons.
        Press(Key.Down, Key.Down, Key.Up, Key.Up, Key.Left, Key.Left);
        Assert.Equal("4", Focus.Current!.Name);
        Assert.InRange(Focus.Current.Position.Y, -60, 60);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_long_line_scrolls_with_the_caret()
    {
        var box = AddBox("field", canvas, 0, 0, 100, 40);
        var shown = new SceneObject("text", box).Add<Text>();
        shown.Obj.Area!.Stretch();
        shown.Align = TextAlign.Left;
        shown.Wrap = false;
        var field = box.Add<InputField>();
        field.Shown = shown;
        Loop.Step(0.1);
        Click(0, 0);
        Type("much longer than its field");
        Assert.Equal(50, shown.Obj.LocalPosition.X + shown.CaretPositions()[^1].At.X, 3f);
        SendInput(InputKind.KeyDown, key: Key.Home);
        Loop.Run(0.1);
        Assert.Equal(-50, shown.Obj.LocalPosition.X + shown.CaretPositions()[0].At.X, 3f);
        field.Text = "";
        Loop.Run(0.1);
        Assert.Equal(0, shown.Obj.LocalPosition.X);
    }

    [Fact]
    public void The_list_of_an_open_drop_down_covers_everything_and_opens_where_there_is_room()
    {
        var panel = AddBox("panel", canvas, 0, -250, 300, 60);
        var box = AddBox("choice", panel, 0, 0, 200, 40);
        box.Active = false;
        var list = AddBox("list", box, 0, -60, 200, 10);
        list.Active = false;
        list.Add<Column>().FitHeight = true;
        list.Area!.AnchorMin = list.Area.AnchorMax = new(0.5f, 1);
        var row = AddBox("row", list, 0, 0, 200, 50).Add<Toggle>();
        var choice = box.Add<DropDown>();
        choice.List = list;
        choice.Row = row;
        choice.Options = ["one", "two", "three"];
        choice.Shown = new SceneObject("shown", box).Add<Text>();
        box.Active = true;
        AddBox("cover", canvas, 0, 0, 1280, 720).Get<Image>()!.Target = false;
        Loop.Step(0.1);
        Click(0, -250);
        Assert.True(choice.IsOpen);
        var open = canvas.Children[^1];
        Assert.Equal(150, open.Area!.Height);
        Assert.True(open.Position.Y > -250);
        Click(open.Position.X, open.Position.Y);
        Assert.Equal((1, "two"), (choice.Value, choice.Shown.Content));
        Assert.False(choice.IsOpen);
        choice.Open();
        Input.Push(new(InputKind.PointerDown, Pointer: 1));
        Loop.Step(0.1);
        Assert.False(choice.IsOpen);
        Input.Push(new(InputKind.PointerUp, Pointer: 1));

        // The arrow keys move through the rows of the list.
        row.Ring = Resources.Find<Sprite>("sprites/btn-ring");
        choice.Submitted();
        Press(Key.Down, Key.Down, Key.Down, Key.Down, Key.Enter);
        Assert.Equal((2, false), (choice.Value, choice.IsOpen));

        // Escape closes the list first, and only then reaches what is behind it.
        var behind = new SceneObject("behind").Add<Behind>();
        Focus.Fallback = behind.Obj;
        Click(0, -250);
        Press(Key.Escape);
        Assert.Equal((false, 0), (choice.IsOpen, behind.Cancels));
        Press(Key.Escape);
        Assert.Equal(1, behind.Cancels);
        Assert.Empty(Errors);
    }

    class Behind : Component, ICancel
    {
        public int Cancels;

        public void Cancelled() => Cancels++;
    }

    [Fact]
    public void A_list_can_be_scrolled_with_its_scroll_bar()
    {
        var view = AddBox("view", canvas, 0, 0, 200, 100);
        var content = AddBox("content", view, 0, 0, 200, 400);
        var scroll = view.Add<ScrollView>();
        scroll.Content = content;
        var rail = AddBox("bar", canvas, 150, 0, 10, 100);
        rail.Active = false;
        var bar = rail.Add<ScrollBar>();
        bar.View = scroll;
        bar.Thumb = AddBox("thumb", rail, 0, 0, 10, 10);
        rail.Active = true;
        scroll.Position = new(1, 1);
        Loop.Step(0.1);
        Assert.Equal(30, (int)bar.Thumb.Area!.Height);
        Assert.Equal(35, (int)bar.Thumb.LocalPosition.Y);
        SendInput(InputKind.PointerDown, 150, 40);
        SendInput(InputKind.PointerMove, 150, 5);
        Loop.Run(0.1);
        Assert.Equal(0.5f, scroll.Position.Y, 0.02f);
        SendInput(InputKind.PointerUp, 150, 5);
        content.Area!.Height = 80;
        Loop.Run(0.1);
        Assert.False(bar.Thumb.Active);
    }

    [Fact]
    public void A_disabled_button_looks_disabled_with_everything_on_it()
    {
        var box = AddBox("button", canvas, 0, 0, 100, 40);
        box.Get<Image>()!.Sprite = Resources.Find<Sprite>("sprites/btn-blue");
        var label = new SceneObject("label", box).Add<Text>();
        var button = box.Add<Button>();
        button.Off = Resources.Find<Sprite>("sprites/btn-grey");
        button.Ring = Resources.Find<Sprite>("sprites/btn-ring");
        button.Interactable = false;
        Assert.Equal(button.Off, button.Face!.Sprite);
        Assert.True(label.LooksDisabled);
        button.Interactable = true;
        SendInput(InputKind.PointerDown);
        Loop.Run(0.1);
        Assert.Equal("btn-blue-down", button.Face.Sprite!.Name);
        Assert.False(label.LooksDisabled);
        Assert.Equal(-5, (int)label.Obj.LocalPosition.Y);
        SendInput(InputKind.PointerUp);
        Loop.Run(0.1);
        Assert.Equal("btn-blue", button.Face.Sprite!.Name);
        Assert.True(box.Children[0].Active);
    }

    [Fact]
    public void Lines_break_where_a_reader_would_break_them()
    {
        var text = new SceneObject("text", canvas).Add<Text>();
        text.Style = "dialog";
        Assert.Equal(["one two", "three"], Lines("one two three", "one two thr"));
        Assert.Equal(["撞倒玩", "具，抢走", "星星！"], Lines("撞倒玩具，抢走星星！", "撞倒玩具"));
        Assert.Equal(["【抢星", "星】来"], Lines("【抢星星】来", "【抢星星"));
        Assert.Equal(["a", "", "b"], Lines("a\n\nb", "wide enough"));
        Assert.Equal(["🦆", "🦆"], Lines("🦆🦆", ""));
        text.Balance = true;
        Assert.Equal(["a word or", "two more"], Lines("a word or two more", "a word or two m"));
        Assert.Equal(["比赛还没结束，", "要回去吗？"], Lines("比赛还没结束，要回去吗？", "比赛还没结束，要回"));
        Assert.Equal(["没有逗号的一", "句很长的话"], Lines("没有逗号的一句很长的话", "没有逗号的一句很"));
        text.Balance = false;
        text.Content = "<color=#FF0000>red</color> <b>fat</b> <nonsense>";
        Assert.Equal("red fat <nonsense>", text.Layout.PlainText);
        text.Content = RichText.Escape("<b>Bob");
        Assert.Equal("<b>Bob", text.Layout.PlainText);

        List<string> Lines(string content, string widthSample)
        {
            text.Content = widthSample;
            text.Wrap = true;
            text.Obj.Area!.SizeDelta = new(text.Measure(float.PositiveInfinity).X + 1, 200);
            text.Content = content;
            return [.. text.Layout.Lines.Select(line => text.Layout.PlainText.Substring(line.Start, line.Length))];
        }
    }

    [Fact]
    public void Children_are_stretched_with_an_element_that_is_moved_and_then_resized()
    {
        var box = AddBox("box", canvas, 0, 0, 100, 100);
        var child = AddBox("child", box, 0, 0, 0, 0).Area!;
        child.Stretch();
        Assert.Equal(100, child.Width);
        box.Area!.AnchoredPosition = new(10, 0);
        box.Area.Width = 200;
        Assert.Equal(200, child.Width);
    }

    [Fact]
    public void Rows_columns_and_grids_place_their_elements()
    {
        var row = AddBox("row", canvas, 0, 0, 320, 50);
        var layout = row.Add<Row>();
        layout.Spacing = 20;
        layout.Fill = true;
        AddBox("a", row, 0, 0, 10, 10);
        AddBox("b", row, 0, 0, 10, 10);
        Loop.Step(0.1);
        Assert.Equal([(-85, 150), (85, 150)], row.Children.Select(PositionAndWidth));
        row.Children[0].Add<LayoutItem>().Width = 10;
        row.Children[1].Add<LayoutItem>().Grow = 1;
        Loop.Step(0.1);
        Assert.Equal([(-155, 10), (15, 290)], row.Children.Select(PositionAndWidth));

        var grid = AddBox("grid", canvas, 0, 0, 250, 0);
        var cells = grid.Add<Grid>();
        cells.Cell = new(100, 50);
        cells.Spacing = new(10, 10);
        cells.FitHeight = true;
        for (var i = 0; i < 5; i++) AddBox("cell", grid, 0, 0, 1, 1);
        Loop.Step(0.1);
        Assert.Equal(170, grid.Area!.Height);
        Assert.Equal(new Vector3(-75, -60, 0), grid.Children[4].LocalPosition);
        cells.ColumnsFirst = true;
        cells.Columns = 2;
        Loop.Step(0.1);
        Assert.Equal(110, grid.Area.Height);
        Assert.Equal(new Vector3(145, 30, 0), grid.Children[4].LocalPosition);

        // An element that is anchored to an edge grows away from it.
        var top = AddBox("top", canvas, 0, -100, 100, 20);
        top.Area!.AnchorMin = top.Area.AnchorMax = new(0, 1);
        top.Area.Resize(new(300, 120));
        Assert.Equal(new Vector2(100, -150), top.Area.AnchoredPosition);
        Assert.Empty(Errors);

        static (int, int) PositionAndWidth(SceneObject element) => ((int)element.LocalPosition.X, (int)element.Area!.Width);
    }
}
