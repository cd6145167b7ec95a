/*
 * Checks which element a key press or an outside click reaches when several could take it. The
 * constructor writes two window templates and puts two hotkey buttons, for Escape and K, on the
 * normal layer beneath the windows. Buttons log their clicks, so the list returned by
 * AfterPressing shows who received the keys. An empty list means that no logging button was
 * pressed, although the key may have closed or cancelled something.
 */
using Client;
using Engine;

namespace ClientTests.Framework;

/// <summary>Each press of Enter, Escape or a letter key reaches only one element: the one that the player means.</summary>
public sealed class KeyOrderTests : InterfaceTest
{
    readonly List<string> log = [];
    /// <summary>
    /// Windows that already have their click handlers.
    /// </summary>
    readonly HashSet<SceneObject> opened = [];

    public KeyOrderTests()
    {
        // Both windows bind Enter and K to a button named Yes, and K also belongs to the jump
        // button, so one key has several candidates. Only the invitation has a button for Escape.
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
        AddHotkeyButton("menu", Key.Escape);
        AddHotkeyButton("jump", Key.K);
    }

    void AddHotkeyButton(string name, Key key)
    {
        var box = AddBox(name, normalLayer, 0, 0, 10, 10);
        var button = box.Add<Button>();
        button.Clicked += () => log.Add(name);
        var hotkey = box.Add<ButtonHotkey>();
        hotkey.myButton = button;
        hotkey.myKeys = [key];
    }

    /// <summary>Opens a window whose buttons log their clicks and close it.</summary>
    SceneObject Open(string name)
    {
        var window = manager.Popup(name)!;
        // Popup may return a window that was shown before. Listening to its buttons again would
        // log each click twice, so handlers are attached the first time only.
        if (opened.Add(window)) window.FindAllInChildren<Button>().ForEach(Listen);
        Loop.Step(0.02);
        return window;

        void Listen(Button button) => button.Clicked += () =>
        {
            log.Add($"{name} {button.Obj.Name}");
            // Closing the window lets the next key press reach what lies beneath it.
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
    public void Enter_that_submits_a_text_field_answers_no_other_window()
    {
        var field = Open("Ask").FindInChildren<InputField>()!;
        field.TakeFocus();
        Open("Invitation");
        // Nothing handles the submitted text, so Enter presses the button of the field's own window, not of the one that covers it.
        Assert.Equal(["Ask Yes"], AfterPressing(Key.Enter));
        Assert.Equal(["Invitation Yes"], AfterPressing(Key.Enter));

        field = Open("Ask").FindInChildren<InputField>()!;
        field.Submitted += _ => Open("Invitation");
        field.TakeFocus();
        // The handler opens the invitation during the key press. The same Enter must then press
        // neither the button of the asking window nor the one in the window that has just
        // appeared.
        Assert.Empty(AfterPressing(Key.Enter));
        Assert.Equal(["Invitation No"], AfterPressing(Key.Escape));
        // The invitation was only an interruption, so the player can go on typing after it closes.
        Assert.True(field.IsFocused, "the text field has lost the focus");
    }

    [Fact]
    public void Escape_cancels_held_input_then_a_popover_then_a_window_and_only_then_opens_the_menu()
    {
        var isHeld = true;
        // The function returns true if there was something to cancel, which uses up the key. Here
        // that happens on the first call only, so later presses go on to the next candidate.
        manager.CancelHeldInput = () =>
        {
            var wasHeld = isHeld;
            isHeld = false;
            return wasHeld;
        };
        Open("Invitation");
        var panel = AddBox("panel", topLayer, 300, 0, 100, 100);
        panel.Add<Popover>();
        Assert.Empty(AfterPressing(Key.Escape));
        // The first Escape was spent on the held input, so the popover is still open.
        Assert.True(panel.Active && !isHeld);
        Assert.Empty(AfterPressing(Key.Escape));
        Assert.False(panel.Active);
        // Two presses in a row: the first closes the invitation through its button, and with
        // nothing left in front the second reaches the menu.
        Assert.Equal(["Invitation No", "menu"], AfterPressing(Key.Escape, Key.Escape));
    }

    [Fact]
    public void A_letter_key_presses_its_button_unless_the_player_types_or_a_window_covers_it()
    {
        Assert.Equal(["jump"], AfterPressing(Key.K));
        var ask = Open("Ask");
        ask.FindInChildren<InputField>()!.TakeFocus();
        Assert.Empty(AfterPressing(Key.K));
        // Without the focus the key counts as a hotkey again, but it reaches the window's button
        // and not the jump button that the window covers.
        Focus.Set(null);
        Assert.Equal(["Ask Yes"], AfterPressing(Key.K));
        // When a window is destroyed while the player types in it, the hotkeys work again.
        ask = Open("Ask");
        ask.FindInChildren<InputField>()!.TakeFocus();
        manager.DestroyWindow(ask);
        Loop.Run(0.1);
        // A destroyed field must leave no typing state behind, since that would keep blocking the
        // letter keys.
        Assert.Equal((false, null), (Focus.IsTyping, TextInput.InputArea));
        Assert.Equal(["jump"], AfterPressing(Key.K));
    }

    [Fact]
    public void A_click_outside_a_popover_closes_it_and_still_presses_what_it_hits()
    {
        var (one, other) = (AddPopover("one", -200), AddPopover("other", 200));
        AddBox("beside", topLayer, 0, 0, 40, 40).Add<Button>().Clicked += () => log.Add("beside");

        Assert.Equal([true, false], AfterClick(-200, 0));
        // The panel is centred 100 above its opener, so this click lands inside it and leaves it
        // open.
        Assert.Equal([true, false], AfterClick(-200, 100));
        Assert.Equal([false, true], AfterClick(200, 0));
        // A click on the opener must not count as one outside. Otherwise the popover would close
        // first and the button would open it again at once.
        Assert.Equal([false, false], AfterClick(200, 0));
        one.Active = true;
        // This closes the popover and also presses the button in the middle, which is logged once.
        Assert.Equal([false, false], AfterClick(0, 0));
        Assert.Equal(["beside"], log);
        (one.Active, other.Active) = (true, true);
        // Opening the second popover closes the first immediately, without a frame in between.
        Assert.False(one.Active, "two popovers are open at the same time");

        SceneObject AddPopover(string name, float x)
        {
            var opener = AddBox(name + "Opener", topLayer, x, 0, 40, 40);
            var panel = AddBox(name, topLayer, x, 100, 100, 100);
            panel.Active = false;
            panel.Add<Popover>().myOpener = opener;
            opener.Add<Button>().Clicked += () => panel.Active = !panel.Active;
            return panel;
        }

        bool[] AfterClick(float x, float y)
        {
            Click(x, y);
            return [one.Active, other.Active];
        }
    }
}
