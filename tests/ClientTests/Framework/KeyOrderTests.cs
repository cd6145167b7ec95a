using Client;
using Engine;

namespace ClientTests.Framework;

/// <summary>Enter, Escape and letters go to one place each, and to that which a person means.</summary>
public sealed class KeyOrderTests : InterfaceTest
{
    readonly List<string> log = [];
    readonly HashSet<SceneObject> opened = [];

    public KeyOrderTests()
    {
        Write("NewUI/Ask", """
            <Object width="300" height="200"> <PopupWindow myMaskType="Mask"/>
              <Object name="Line" width="200" height="40">
                <Image/> <InputField shown="Words"/> <Object name="Words"> <Text/> </Object>
              </Object>
              <Object name="Yes" y="-60" width="80" height="30"> <Image/> <Button/> <ButtonHotkey myKeys="Enter, K"/> </Object> </Object>
            """);
        Write("NewUI/Invitation", """
            <Object width="300" height="60" y="250"> <PopupWindow myMaskType="Mask"/>
              <Object name="Yes" width="80" height="30"> <Image/> <Button/> <ButtonHotkey myKeys="Enter, K"/> </Object>
              <Object name="No" x="90" width="80" height="30"> <Image/> <Button/> <ButtonHotkey myKeys="Escape"/> </Object> </Object>
            """);
        Free("menu", Key.Escape);
        Free("jump", Key.K);
    }

    void Free(string name, Key key)
    {
        var box = Box(name, normalLayer, 0, 0, 10, 10);
        var button = box.Add<Button>();
        button.Clicked += () => log.Add(name);
        var answer = box.Add<ButtonHotkey>();
        answer.myButton = button;
        answer.myKeys = [key];
    }

    /// <summary>Opens a window whose buttons tell of their clicks and close it.</summary>
    SceneObject Open(string name)
    {
        var window = manager.Popup(name)!;
        if (opened.Add(window)) window.FindAllInChildren<Button>().ForEach(Listen);
        Loop.Step(0.02);
        return window;

        void Listen(Button button) => button.Clicked += () =>
        {
            log.Add($"{name} {button.Obj.Name}");
            manager.Close(window);
        };
    }

    string[] AfterPressing(params Key[] keys)
    {
        log.Clear();
        Press(keys);
        return [.. log];
    }

    [Fact]
    public void The_Enter_that_ends_a_line_answers_nothing_else()
    {
        var field = Open("Ask").FindInChildren<InputField>()!;
        field.TakeFocus();
        Open("Invitation");
        // Nobody waits for the line alone, so it answers the window that it stands in, not the one that has come over it.
        Assert.Equal(["Ask Yes"], AfterPressing(Key.Enter));
        Assert.Equal(["Invitation Yes"], AfterPressing(Key.Enter));

        field = Open("Ask").FindInChildren<InputField>()!;
        field.Submitted += _ => Open("Invitation");
        field.TakeFocus();
        Assert.Empty(AfterPressing(Key.Enter));
        Assert.Equal(["Invitation No"], AfterPressing(Key.Escape));
        Assert.True(field.IsFocused, "who has read the answer to his line can't go on writing");
    }

    [Fact]
    public void Escape_takes_back_what_is_held_then_the_small_panel_then_a_window_and_only_then_opens_the_menu()
    {
        var isHeld = true;
        manager.CancelHeldInput = () =>
        {
            var wasHeld = isHeld;
            isHeld = false;
            return wasHeld;
        };
        Open("Invitation");
        var panel = Box("panel", topLayer, 300, 0, 100, 100);
        panel.Add<Popover>();
        Assert.Empty(AfterPressing(Key.Escape));
        Assert.True(panel.Active && !isHeld);
        Assert.Empty(AfterPressing(Key.Escape));
        Assert.False(panel.Active);
        Assert.Equal(["Invitation No", "menu"], AfterPressing(Key.Escape, Key.Escape));
    }

    [Fact]
    public void A_letter_presses_its_button_unless_somebody_writes_or_a_window_covers_it()
    {
        Assert.Equal(["jump"], AfterPressing(Key.K));
        var ask = Open("Ask");
        ask.FindInChildren<InputField>()!.TakeFocus();
        Assert.Empty(AfterPressing(Key.K));
        Focus.Set(null);
        Assert.Equal(["Ask Yes"], AfterPressing(Key.K));
        // Whoever wrote when his window was taken away has all his keys again.
        ask = Open("Ask");
        ask.FindInChildren<InputField>()!.TakeFocus();
        manager.DestroyWindow(ask);
        Loop.Run(0.1);
        Assert.Equal((false, null), (Focus.IsTyping, TextInput.InputArea));
        Assert.Equal(["jump"], AfterPressing(Key.K));
    }

    [Fact]
    public void A_press_beside_a_small_panel_closes_it_and_still_does_what_it_hits()
    {
        var (one, other) = (Panel("one", -200), Panel("other", 200));
        Box("beside", topLayer, 0, 0, 40, 40).Add<Button>().Clicked += () => log.Add("beside");

        Assert.Equal([true, false], After(-200, 0));
        Assert.Equal([true, false], After(-200, 100));
        Assert.Equal([false, true], After(200, 0));
        Assert.Equal([false, false], After(200, 0));
        one.Active = true;
        Assert.Equal([false, false], After(0, 0));
        Assert.Equal(["beside"], log);
        (one.Active, other.Active) = (true, true);
        Assert.False(one.Active, "two small panels are open at once");

        SceneObject Panel(string name, float x)
        {
            var opener = Box(name + "Opener", topLayer, x, 0, 40, 40);
            var panel = Box(name, topLayer, x, 100, 100, 100);
            panel.Active = false;
            panel.Add<Popover>().myOpener = opener;
            opener.Add<Button>().Clicked += () => panel.Active = !panel.Active;
            return panel;
        }

        bool[] After(float x, float y)
        {
            Click(x, y);
            return [one.Active, other.Active];
        }
    }
}
