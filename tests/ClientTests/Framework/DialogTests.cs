using Client;
using Engine;

namespace ClientTests.Framework;

public sealed class DialogTests : InterfaceTest
{
    readonly List<string> log = [];

    public DialogTests()
    {
        const string button = """<Object name="{0}" width="100" height="50"> <Image/> <Button/> </Object>""";
        Write("NewUI/MessageDialog", """
            <Object width="300" height="200"> <PopupWindow/> <MessageDialog/> <Object name="Words"> <Text/> </Object> </Object>
            """);
        Write("NewUI/ConfirmDialog", $"""
            <Object width="300" height="200"> <PopupWindow/> <ConfirmDialog myContent="Words" myConfirmBtn="Yes" myCancelBtn="No"/>
              <Object name="Words"> <Text/> </Object> {string.Format(button, "Yes")} {string.Format(button, "No")} </Object>
            """);
    }

    ConfirmDialog Ask(string question)
    {
        ConfirmDialog.Popup(question, () => log.Add(question + " yes"), () => log.Add(question + " no"));
        return manager.GetTopWindow()!.Obj.Get<ConfirmDialog>()!;
    }

    [Fact]
    public void A_dialog_gives_exactly_one_answer_however_it_closes()
    {
        Ask("button").myConfirmBtn!.Click();
        Ask("cancel").myCancelBtn!.Click();
        Ask("mask");
        manager.CloseLast();
        Ask("all");
        manager.CloseAll();
        manager.Popup(WindowName.CONFIRM_DIALOG);
        manager.CloseAll();
        Assert.Equal(["button yes", "cancel no", "mask no", "all no"], log);
        Assert.False(manager.HasWindowPopup());
    }

    [Theory, InlineData(true), InlineData(false)]
    public void An_answer_can_open_the_next_question_in_the_same_window(bool byButton)
    {
        ConfirmDialog.Popup("first", null, () => Ask("second"));
        var dialog = manager.GetTopWindow()!.Obj.Get<ConfirmDialog>()!;
        if (byButton) dialog.myCancelBtn!.Click();
        else manager.Close(dialog.Obj);
        Assert.True(manager.IsWindowPopup(WindowName.CONFIRM_DIALOG));
        Assert.Equal("second", dialog.myContent!.Content);
        dialog.myConfirmBtn!.Click();
        Assert.Equal(["second yes"], log);
        Assert.False(manager.IsWindowPopup(WindowName.CONFIRM_DIALOG));
    }

    [Fact]
    public void A_message_dialog_reports_its_closing_once()
    {
        MessageDialog.Popup("over", () => log.Add("closed"));
        manager.CloseLast();
        manager.Popup(WindowName.MESSAGE_DIALOG);
        manager.CloseLast();
        Assert.Equal(["closed"], log);
    }

    [Fact]
    public void Enter_and_Escape_answer_the_topmost_window()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Templates.Reset();
        Ask("enter");
        Answer(Key.Enter);
        Ask("escape");
        // The element that was clicked last is under the window and still has the focus, but doesn't handle keys.
        Focus.Set(AddBox("clicked", canvas, 0, 0, 10, 10).Add<UGUIEventListener>().Obj);
        Answer(Key.Escape);
        Assert.Equal(["enter yes", "escape no"], log);

        AccountPanel.Popup("Pip", "secret");
        MessageDialog.Popup("over");
        // A message ignores keys until the player can have seen it.
        Loop.Run(0.4);
        Answer(Key.Escape);
        Assert.Equal("AccountPanel", manager.GetTopWindow()!.Obj.Name);
        Answer(Key.Enter);
        Assert.True(manager.HasWindowPopup());
        Answer(Key.Escape);
        Assert.False(manager.HasWindowPopup());
        Answer(Key.Escape);
        Assert.Empty(Errors);

        static void Answer(Key key)
        {
            Press(key);
            Loop.Run(0.4);
        }
    }

    [Fact]
    public void Shipped_dialogs_grow_with_their_text_and_close_with_their_button()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Templates.Reset();
        Button3Dialog.Popup("Short?", () => log.Add("yes"), null, () => log.Add("cancel"));
        var dialog = manager.GetTopWindow()!.Obj;
        Loop.Run(1);
        var height = dialog.Area!.Height;
        dialog.Get<Button3Dialog>()!.Init(string.Concat(Enumerable.Repeat("Much longer words than before. ", 20)), null, null);
        Loop.Run(0.1);
        Assert.True(dialog.Area.Height > height + 100);
        MessageDialog.Popup("over", () => log.Add("closed"));
        dialog = manager.GetTopWindow()!.Obj;
        Loop.Run(1);
        Assert.Equal((0, 1), (dialog.LocalPosition.Y, dialog.Get<Group>()!.Opacity));
        dialog.Find("Close")!.Get<Button>()!.Click();
        Loop.Run(0.3);
        Assert.Equal(["closed"], log);
        MessageDialog.Popup("again");
        Loop.Run(1);
        Assert.Equal((1, 1), (dialog.LocalScale.X, dialog.Get<Group>()!.Opacity));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_window_reopened_during_its_closing_effect_stays_open()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Templates.Reset();
        MessageDialog.Popup("first", () => log.Add("closed"));
        var dialog = manager.GetTopWindow()!.Obj;
        Loop.Run(1);
        dialog.Find("Close")!.Get<Button>()!.Click();
        Loop.Run(0.08);
        MessageDialog.Popup("second");
        Loop.Run(1);
        Assert.True(manager.IsWindowPopup(WindowName.MESSAGE_DIALOG));
        Assert.Equal((1, 1), (dialog.LocalScale.X, dialog.Get<Group>()!.Opacity));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_double_click_does_not_press_what_its_first_click_opened_or_uncovered()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Templates.Reset();
        var behind = AddBox("behind", canvas, 0, 0, 1280, 720);
        behind.SiblingIndex = 0;
        UGUIEventListener.Get(behind).onClick += _ => log.Add("behind");
        var mask = AddBox("mask", normalLayer, 0, 0, 1280, 720).Add<WindowMask>();
        mask.myMaskType = WinMaskType.Mask;
        manager.myMaskList = [mask];
        foreach (var onMask in new[] { false, true })
        {
            MessageDialog.Popup("over");
            Loop.Run(0.1);
            var close = manager.GetTopWindow()!.Obj.Find("Close")!.Position;
            Press();
            Loop.Run(0.3);
            Assert.True(manager.HasWindowPopup());
            Press();
            Loop.Run(0.1);
            if (!onMask) Press();
            Loop.Run(0.3);
            Assert.False(manager.HasWindowPopup());

            void Press() => Click(onMask ? -500 : close.X, close.Y);
        }
        Assert.Empty(log);
        Click();
        Assert.Equal(["behind"], log);
    }

    [Fact]
    public void The_dialog_strip_shows_its_lines_in_turn_and_closes()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Templates.Reset();
        var lines = new List<DialogText> { new("Cog", "talk", "first"), new("Cog", "", "second"), new("nobody", "happy", "third") };
        var strip = BottomDialog.Popup(lines);
        strip.OnCloseEvent += _ => log.Add("closed");
        Loop.Run(0.9);
        AssertShows("", false);
        Loop.Run(0.2);
        AssertShows("first", false);
        Loop.Run(1);
        AssertShows("first", true);
        strip.myNextBtn.Click();
        strip.myNextBtn.Click();
        Loop.Run(0.1);
        AssertShows("second", false);
        Loop.Run(4.8);
        AssertShows("second", true);
        Loop.Run(0.2);
        AssertShows("third", false, 0);

        // New lines replace the old ones immediately.
        Assert.Same(strip, BottomDialog.Popup([lines[0]]));
        Loop.Run(5.9);
        AssertShows("first", true);
        Loop.Run(0.9);
        Assert.Empty(log);
        Loop.Run(0.3);
        Assert.Equal(["closed"], log);
        Assert.False(manager.HasWindowPopup());

        // A full-screen window may cover the strip. Once the strip is visible again, it starts its current line again.
        BottomDialog.Popup([lines[1], lines[0]]);
        Loop.Run(6.2);
        strip.Obj.Active = false;
        Loop.Run(10);
        strip.Obj.Active = true;
        Loop.Run(1.1);
        AssertShows("first", false);
        Loop.Run(6);
        Assert.Equal(["closed", "closed"], log);

        // Checks the text, whether it can be skipped, and the number of speakers shown.
        void AssertShows(string text, bool canSkip, int speakers = 1) =>
            Assert.Equal((text, canSkip, speakers), (strip.myText.Content, strip.myNextBtn.Obj.Active, strip.myIconSlot.Children.Count));
    }

    [Fact]
    public void The_speaker_makes_the_face_of_the_new_line_when_the_player_skips_one()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Templates.Reset();
        var strip = BottomDialog.Popup([new("Cog", "happy", "first"), new("Cog", "angry", "second")]);
        Loop.Run(2.1);
        strip.myNextBtn.Click();
        Loop.Run(0.5);
        Assert.Equal(RobotEmoji.EMOJI_ANGRY, strip.Obj.FindInChildren<RobotEmoji>()!.Current);
    }
}
