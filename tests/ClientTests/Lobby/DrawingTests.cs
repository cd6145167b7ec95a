/*
 * Tests drawing on two levels. DrawingTests paints on images and textures without a game and
 * compares the pixels, written as text, with the expected picture. StudioTests logs in to a
 * running game, opens the studio and works it by buttons, keys and pointers, then looks at the
 * drawing, its history, the open windows and the player's images. Input is only queued, so the
 * game has to run before a result can be checked. The shortcuts Studio and Drawing find the open
 * panel anew at each use and fail once it is closed.
 */
using System.Numerics;
using Base;
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

public sealed class DrawingTests
{
    static readonly Pixel Red = new(255, 0, 0), Blue = new(0, 0, 255);

    /// <summary>Describes the lower left corner of a drawing with a character for each pixel, the top row first.</summary>
    static string Describe(Texture texture, int width = 4, int height = 4)
    {
        // Row 0 is at the bottom, so the rows are reversed to read like the picture: a pixel at
        // (0, 0) of a 4x4 corner is the first character of the last group.
        var rows = Enumerable.Range(0, height).Reverse();
        return string.Join('/', rows.Select(y => string.Concat(Enumerable.Range(0, width).Select(x => ToCharacter(texture[x, y])))));
    }

    static string Describe(DrawImage image) => Describe(image.Texture);

    /// <summary>
    /// Anything but the two test colours becomes a dot, so a dot doesn't prove that a pixel is
    /// empty.
    /// </summary>
    static char ToCharacter(Pixel pixel)
    {
        if (pixel == Red) return 'r';
        return pixel == Blue ? 'b' : '.';
    }

    /// <summary>
    /// What `paint` does between the two calls becomes one step of the history, however many calls
    /// it makes.
    /// </summary>
    static void Step(DrawImage image, Action paint)
    {
        image.myHistory.StartRecord();
        paint();
        image.myHistory.EndRecord();
    }

    /// <summary>
    /// The second case is the first with its ends swapped and must hit the same pixels. The last
    /// one starts and ends on the same pixel, which is still drawn.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 3, 1, "..../..../..rr/rr..")]
    [InlineData(3, 1, 0, 0, "..../..../..rr/rr..")]
    [InlineData(1, 3, 1, 0, ".r../.r../.r../.r..")]
    [InlineData(2, 2, 2, 2, "..../..r./..../....")]
    public void Lines_connect_their_end_pixels(int x0, int y0, int x1, int y1, string drawn)
    {
        var image = new DrawImage(16);
        image.DoPaint(Red, (x1, y1), (x0, y0));
        Assert.Equal(drawn, Describe(image));
    }

    [Fact]
    public void Ten_steps_can_be_undone_and_a_new_one_clears_the_redo_history()
    {
        var image = new DrawImage(16);
        for (var i = 0; i < 11; i++) Step(image, () => image.DoPaint(Red, (i, 0), (i, 0)));
        for (var i = 0; i < 11; i++) image.myHistory.Undo();
        // Eleven steps were made, but ten are kept. Undoing ten of them leaves the pixel of the
        // oldest step, and the eleventh Undo changes nothing.
        Assert.Equal((1, false, true),
            (image.Texture.Pixels.ToArray().Count(pixel => pixel.A > 0), image.myHistory.CanUndo, image.myHistory.CanRedo));
        image.myHistory.Redo();
        // Pixel (0, 0) is red already, so this step changes nothing, isn't recorded and leaves the
        // redo history alone. The blue line below does change pixels and clears it.
        Step(image, () => image.DoPaint(Red, (0, 0), (0, 0)));
        Assert.True(image.myHistory.CanRedo);
        Step(image, () => image.DoPaint(Blue, (0, 0), (3, 3)));
        Assert.Equal((false, "...b/..b./.b../br.."), (image.myHistory.CanRedo, Describe(image)));

        image.myHistory.Save();
        Assert.False(image.myHistory.DirtySinceLastSave);
        // Whether there are unsaved changes depends on the place in the history: undoing the saved
        // step leaves that place, and redoing it returns there.
        image.myHistory.Undo();
        Assert.Equal((true, "..../..../..../rr.."), (image.myHistory.DirtySinceLastSave, Describe(image)));
        image.myHistory.Redo();
        Assert.False(image.myHistory.DirtySinceLastSave);
    }

    [Fact]
    public void Filling_moving_and_recolouring_are_one_step_each()
    {
        var image = new DrawImage(16);
        Step(image, () => image.DoPaint(Red, (15, 15), (0, 0)));
        Step(image, () => image.Fill(Blue, (3, 0)));
        // The fill stops at the diagonal red line although its pixels touch only at their corners,
        // so it spreads to the four direct neighbours alone and the upper left half stays empty.
        Assert.Equal("...r/..rb/.rbb/rbbb", Describe(image));
        // Fills blue with blue, which must not count as a step. Otherwise the second Undo below
        // would take this one back and the blue would still be there.
        Step(image, () => image.Fill(Blue, (3, 0)));
        Step(image, () =>
        {
            // Four moves within one record, which the first Undo takes back together.
            for (var i = 0; i < 3; i++) image.Move(0, -1);
            image.Move(1, 0);
        });
        image.myHistory.Undo();
        Assert.Equal("...r/..rb/.rbb/rbbb", Describe(image));
        image.myHistory.Undo();
        Assert.Equal("...r/..r./.r../r...", Describe(image));

        // A colour change that is cancelled leaves no trace.
        image.myHistory.StartRecord();
        image.ReplaceColor(Red, Blue);
        Assert.Equal("...b/..b./.b../b...", Describe(image));
        image.myHistory.EndRecord(keep: false);
        Assert.Equal("...r/..r./.r../r...", Describe(image));
        // The red line is the one step left. If the cancelled change had been recorded, something
        // could still be undone afterwards.
        image.myHistory.Undo();
        Assert.False(image.myHistory.CanUndo);
    }

    [Fact]
    public void Rectangles_include_both_corners_and_are_clipped_to_the_texture()
    {
        var texture = new Texture(5, 4);
        // Starts at (3, 2) and reaches beyond the texture, so columns 3 and 4 of rows 2 and 3
        // remain.
        TextureUtils.DrawRect(texture, 3, 2, 5, 9, Red);
        // Reaches from (-1, 0) to (2, 2), as the far corner is the near one plus 3 and 2. The left
        // side at x = -1 is cut off, and the right side is the single b in row 1.
        TextureUtils.DrawRectBorder(texture, -1, 0, 3, 2, Blue);
        Assert.Equal("...rr/bbbrr/..b../bbb..", Describe(texture, width: 5));
    }

    /// <summary>
    /// The hue is a whole number of degrees, rounded down: #FF0080 lies at 360 - 60 * 128 / 255 =
    /// 329.9 and gives 329. That is why the way back is compared with a tolerance. A grey has
    /// neither hue nor saturation.
    /// </summary>
    [Theory]
    [InlineData("#FF0000", 0, 1, 1)]
    [InlineData("#00FF00", 120, 1, 1)]
    [InlineData("#0000FF", 240, 1, 1)]
    [InlineData("#808080", 0, 0, 0.5f)]
    [InlineData("#FF0080", 329, 1, 1)]
    public void Colours_convert_to_HSV_and_back(string hex, int h, float s, float v)
    {
        var colour = Colour.Parse(hex);
        var hsv = TextureUtils.Convert2HSV(colour);
        Assert.Equal((h, s), (hsv.H, hsv.S));
        Assert.Equal(v, hsv.V, 0.01f);
        var rgb = TextureUtils.Convert2RGB(hsv.H, hsv.S, hsv.V);
        Assert.Equal(colour.R, rgb.R, 0.02f);
        Assert.Equal(colour.B, rgb.B, 0.02f);
        // Packing a colour into a number loses nothing, so this comparison is exact.
        Assert.Equal(colour, TextureUtils.Int2Color(TextureUtils.Color2Int(colour)));
    }
}

/// <summary>The drawing studio and the lists of the player's own images, tested against a real server.</summary>
public sealed class StudioTests : IDisposable
{
    readonly RunningGame game = new();

    public StudioTests()
    {
        // Another test may have left a different size in the static screen, and pointer positions
        // depend on it.
        Screen.Resize(1280, 720);
        game.LogIn();
    }

    public void Dispose() => game.Dispose();

    static Player Me => MeManager.MainPlayer!;
    static DrawPanel Studio => Scenes.Find<DrawPanel>()!;
    static DrawImage Drawing => Studio.myDrawPad.myDrawImage;

    /// <summary>
    /// Entries that aren't ImageInfo are skipped. The tests take the last one as the newest, so
    /// they rely on the order of the dictionary.
    /// </summary>
    static List<ImageInfo> GetOwnImages(ImageType type) =>
        [.. Me.ImageURLDict.Values.OfType<ImageInfo>().Where(image => image.ImageType == type)];

    /// <summary>
    /// Calls the button itself instead of using the pointer, then gives the game a second, enough
    /// for the server to answer.
    /// </summary>
    void Click(Button button)
    {
        button.Click();
        game.Run(1);
    }

    void Select(Toggle tool)
    {
        tool.Submitted();
        game.Run(0.1);
    }

    /// <param name="at">Position on the paper, from (0, 0) at the lower left to (1, 1).</param>
    static void Mouse(InputKind kind, Vector2 at) => Point(kind, Studio.myDrawPad.Obj, at);

    /// <param name="finger">Number of the pointer; 0 is the mouse.</param>
    static void Point(InputKind kind, SceneObject element, Vector2 at, int finger = 0)
    {
        // Turns a fraction of the element's area into a place on the screen: (0.5, 0.5) is its
        // centre, and values above 1 lie outside. The event waits in the queue until the game
        // runs.
        var point = Canvas.ToScreen(element.ToWorld(new(element.Area!.Rect.Min + at * element.Area.Rect.Size, 0)));
        Input.Push(new(kind, finger, new(point.X, point.Y)));
    }

    void Press(Key key, bool down)
    {
        RunningGame.Press(key, down);
        game.Run(0.1);
    }

    [Fact]
    public void A_spray_is_drawn_by_dragging_while_the_pen_key_is_held_and_then_saved()
    {
        WindowManager.Instance.Popup(WindowName.IMAGE_LIST_PANEL);
        game.Run(0.1);
        var before = GetOwnImages(ImageType.Spray).Count;
        Click(Scenes.Find<SprayAddBtn>()!.myButton);
        Click(Scenes.Find<ImageResulutionDialog>()!.myButtonList[0]);
        Assert.Equal(16, Drawing.Size);
        var start = Studio.myDrawPad.PenPos;
        // A pixel is 32 units wide.
        Studio.myDrawPad.Drag(new(-64, 0));
        Press(Key.Space, true);
        Studio.myDrawPad.Drag(new(96, 0));
        Press(Key.Space, false);
        Studio.myDrawPad.Drag(new(0, 64));
        game.Run(0.1);
        // The pen goes 64 units, or 2 pixels, to the left without drawing, then 96 units, or 3
        // pixels, to the right with Space held. That colours four pixels from start.X - 2 to
        // start.X + 1, both ends included. The last drag, after Space is released, adds none.
        Assert.Equal(Enumerable.Range(start.X - 2, 4), Enumerable.Range(0, 16).Where(x => Drawing.Texture[x, start.Y].A > 0));
        Assert.Equal(4, Drawing.Texture.Pixels.ToArray().Count(pixel => pixel.A > 0));

        Click(Studio.mySaveBtn);
        var spray = GetOwnImages(ImageType.Spray)[^1];
        // The new spray is the last in the list, and saving has also selected it.
        Assert.Equal((before + 1, spray.Index), (GetOwnImages(ImageType.Spray).Count, Me.SprayIndex));
        Assert.False(Studio.mySaveMask.Active);
        WindowManager.Instance.CloseLast();

        // Saving again replaces the spray.
        var picker = Studio.myColorPicker;
        Click(picker.myOpenSelectorBtn);
        // Mixing changes the colour in the palette and the pixels drawn with it, so the same four
        // pixels now have the mixed colour.
        picker.mySelector.myVSlider.Value = 1;
        var mixed = (Pixel)picker.mySelector.GetColor;
        Assert.Equal(4, Drawing.Texture.Pixels.ToArray().Count(pixel => pixel == mixed));
        Select(Studio.myFillBtn);
        Mouse(InputKind.PointerDown, new(0.99f, 0.99f));
        Mouse(InputKind.PointerUp, new(0.99f, 0.99f));
        game.Run(0.2);
        // The fill began in the upper right corner and has reached the lower left one, as four
        // pixels in a row can't divide the paper.
        Assert.Equal(mixed, Drawing.Texture[0, 0]);
        Click(Studio.mySaveBtn);
        WindowManager.Instance.CloseLast();
        Assert.Equal((before + 1, spray.FileName), (GetOwnImages(ImageType.Spray).Count, Me.SprayFileName));
        // Nothing is unsaved after the second save, so the studio closes without asking.
        Click(Studio.myCancelBtn);
        Assert.False(WindowManager.Instance.IsWindowPopup(WindowName.DRAW_PANEL));

        // The spray opens with its own colours, and the last of them still erases.
        DrawPanel.Popup(new Texture(16, 16), spray.Colors, new DrawSaver(spray));
        Assert.Equal((mixed, 0), ((Pixel)Studio.myColorPicker.myColorUnits[0].Colour, Studio.myColorPicker.myColorUnits[^1].Colour.A));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_colour_mixer_continues_with_the_next_colour_that_is_selected()
    {
        DrawPanel.Popup(32, new DrawSaver());
        game.Run(0.1);
        var picker = Studio.myColorPicker;
        var (first, second) = (picker.myColorUnits[0], picker.myColorUnits[6]);
        var original = first.Colour;
        Click(picker.myOpenSelectorBtn);
        picker.mySelector.myVSlider.Value = 1;
        Click(second.myBtn);
        // The mixer stays open and takes over the newly selected colour, while the first one keeps
        // what was mixed.
        Assert.Equal((true, second.Colour), (picker.mySelector.Obj.Active, picker.CurrentColor));
        Assert.NotEqual(original, first.Colour);
        // The transparent colour can't be mixed.
        Click(picker.myColorUnits[^1].myBtn);
        Assert.False(picker.mySelector.Obj.Active);
    }

    [Fact]
    public void The_mouse_draws_exactly_under_its_pointer_at_any_speed_and_zoom()
    {
        DrawPanel.Popup(32, new DrawSaver());
        game.Run(0.5);

        // All in one frame: the mouse leaves the paper on the right, returns higher up and crosses what is already drawn.
        Mouse(InputKind.PointerMove, PixelCentre(7, 7));
        Mouse(InputKind.PointerDown, PixelCentre(2, 3));
        foreach (var (x, y) in new[] { (40, 3), (40, 5), (2, 5), (2, 3) }) Mouse(InputKind.PointerMove, PixelCentre(x, y));
        game.Run(0.1);
        Mouse(InputKind.PointerUp, PixelCentre(2, 3));
        game.Run(0.1);
        // Row 3 from column 2 to the right edge at 31, one pixel on the way between the rows, and
        // row 5 likewise. Columns up to 40 lie off the paper and are cut off. The order is that of
        // Drawn, row by row from below.
        Assert.Equal([.. Enumerable.Range(2, 30).Select(x => (x, 3)), (2, 4), .. Enumerable.Range(2, 30).Select(x => (x, 5))], Drawn());
        // The whole stroke is one step, though it left the paper and came back.
        Click(Studio.myUndoBtn);
        Assert.Empty(Drawn());

        // The wheel zooms in around the pointer, and a click changes the pixel under the pointer.
        var at = new Vector2(0.8f, 0.3f);
        Mouse(InputKind.PointerMove, at);
        game.Run(0.1);
        for (var i = 0; i < 2; i++) Input.Push(new(InputKind.Wheel, 0, Vector2.UnitY));
        game.Run(0.1);
        var visibleArea = Studio.myDrawPad.myRawImage.Part;
        // Each turn of the wheel halves the visible part: 1, 0.5, 0.25.
        Assert.Equal((0.25f, true), (visibleArea.Width, visibleArea.Contains(at)));
        // The pointer's fraction is applied to the visible part and then scaled to 32 pixels. With
        // a Min of (0.6, 0.225), for instance, it is (0.8, 0.3) * 32 = (25.6, 9.6), so pixel (25,
        // 9).
        var expected = (visibleArea.Min + at * visibleArea.Size) * 32;
        ClickWith(Studio.myPenBtn);
        Assert.Equal([((int)expected.X, (int)expected.Y)], Drawn());
        ClickWith(Studio.myEraserBtn);
        Assert.Empty(Drawn());
        Assert.Empty(game.Errors);

        void ClickWith(Toggle tool)
        {
            Select(tool);
            Mouse(InputKind.PointerDown, at);
            Mouse(InputKind.PointerUp, at);
            game.Run(0.2);
        }

        static Vector2 PixelCentre(int x, int y) => new((x + 0.5f) / 32, (y + 0.5f) / 32);

        static IEnumerable<(int X, int Y)> Drawn() =>
            from y in Enumerable.Range(0, 32)
            from x in Enumerable.Range(0, 32)
            where Drawing.Texture[x, y].A > 0
            select (x, y);
    }

    /// <summary>
    /// Pointer 0 on the pen button is the mouse, which draws nothing, and pointer 2 is a second
    /// finger.
    /// </summary>
    [Theory, InlineData(0, 0), InlineData(2, 9)]
    public void One_finger_can_hold_the_pen_while_another_moves_it_but_the_mouse_only_selects_it(int penPointer, int drawn)
    {
        DrawPanel.Popup(32, new DrawSaver());
        game.Run(0.5);
        var paper = Studio.myDrawPad.Obj;
        var middle = new Vector2(0.5f);
        Point(InputKind.PointerDown, Studio.myPenBtn.Obj, middle, penPointer);
        game.Run(0.1);
        Point(InputKind.PointerDown, paper, new(0.1f), 1);
        Point(InputKind.PointerMove, paper, new(0.35f, 0.1f), 1);
        game.Run(0.1);
        Point(InputKind.PointerUp, paper, new(0.35f, 0.1f), 1);
        Point(InputKind.PointerUp, Studio.myPenBtn.Obj, middle, penPointer);
        game.Run(0.2);
        // The finger moves by 0.25 of the paper, or 8 of 32 pixels, and takes the pen along from
        // 16 to 24. It starts far from the pen, so the distance counts and not the place. With the
        // pen held down this colours 9 pixels, both ends included.
        Assert.Equal((drawn, (24, 16)), (Drawing.Texture.Pixels.ToArray().Count(pixel => pixel.A > 0), Studio.myDrawPad.PenPos));
    }

    /// <summary>The player can't be asked whether to save when the server restarts or the leader of the team starts a match.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void An_interrupted_drawing_can_be_continued(bool byMatch)
    {
        DrawPanel.Popup(32, new DrawSaver());
        game.Run(0.5);
        Mouse(InputKind.PointerDown, new(0.5f));
        Mouse(InputKind.PointerUp, new(0.5f));
        game.Run(0.1);
        Assert.Equal(1, CountDrawn());
        if (byMatch)
        {
            // The match takes him out of the studio without a question, and the drawing has to be
            // back once he returns to the lobby.
            game.Server.Start(Me.Id, 10);
            game.WaitForMatch();
            LobbyManager.Instance.ReturnToLobby();
        }
        else
        {
            game.StopServer();
            game.StartServer();
            // After the restart he is told of the broken connection first. The message has to be
            // closed before he can log in again.
            game.Until(() => RunningGame.Message != null, "The message");
            WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
            game.LogIn();
        }
        game.Until(() => Scenes.Find<DrawPanel>() != null, "The drawing");
        Assert.Equal(1, CountDrawn());
        // A drawing that was given up doesn't come back.
        Click(Studio.myCancelBtn);
        Click(Scenes.Find<Button3Dialog>()!.myNoBtn!);
        // Returning to the lobby is what brought the drawing back in the case of the match, so it
        // is done again to show that nothing is kept.
        LobbyManager.Instance.ReturnToLobby();
        game.Run(5);
        Assert.Null(Scenes.Find<DrawPanel>());

        static int CountDrawn() => Drawing.Texture.Pixels.ToArray().Count(pixel => pixel.A > 0);
    }

    [Fact]
    public void Unsaved_changes_are_never_lost_without_a_question()
    {
        DrawPanel.Popup(32, new DrawSaver());
        game.Run(0.1);
        Click(Studio.myMoveBtn);
        Press(Key.Space, true);
        // While the move tool is active Space doesn't draw, so the history stays empty.
        Assert.Equal((true, false), (Studio.myMoveArrow.Active, Drawing.myHistory.CanUndo));
        Press(Key.Space, false);
        // While the drawing is being moved, only the button that has started the moving ends it.
        Click(Studio.myCancelBtn);
        Press(Key.Escape, true);
        Press(Key.Escape, false);
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.DRAW_PANEL) && Studio.myMoveArrow.Active);
        Click(Studio.myMoveBtn);
        // With the moving ended, Space draws a pixel. This is the unsaved change that the question
        // below is about.
        Press(Key.Space, true);
        Press(Key.Space, false);
        Click(Studio.myCancelBtn);
        Click(Scenes.Find<Button3Dialog>()!.myCancelBtn!);
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.DRAW_PANEL));
        // Closing the program asks the same question while the studio is open.
        Loop.Close();
        game.Run(0.1);
        Assert.False(Loop.IsQuitting);
        Click(Scenes.Find<Button3Dialog>()!.myCancelBtn!);
        Click(Studio.myCancelBtn);
        Click(Scenes.Find<Button3Dialog>()!.myNoBtn!);
        Assert.False(WindowManager.Instance.IsWindowPopup(WindowName.DRAW_PANEL));
        // With the studio closed nobody has to be asked, so the program quits at once.
        Loop.Close();
        Assert.True(Loop.IsQuitting);
    }

    [Fact]
    public void Keys_do_not_draw_while_a_message_is_open()
    {
        DrawPanel.Popup(32, new DrawSaver());
        game.Run(0.1);
        MessageDialog.Popup("Saved");
        game.Run(0.1);
        Press(Key.Space, true);
        Press(Key.Space, false);
        // The message lies over the studio and keeps the key from it, so no step was recorded.
        Assert.False(Drawing.myHistory.CanUndo);
    }

    [Fact]
    public void Saving_fails_without_hanging_if_the_server_refuses_to_make_room()
    {
        // The server doesn't know these four sprays, so it can't delete one of them.
        var sprays = MeManager.MainPlayer!.ImageURLDict;
        var result = "";
        for (var i = 90; i < 94; i++) sprays[i] = new ImageInfo { Index = i, ImageType = ImageType.Spray, FileName = "Spray/2000" };
        // The result starts empty and is set by whichever answer comes. If neither does, Until
        // fails, which is the hanging that this test looks for.
        new DrawSaver(sprays[90]).AutoSave(new Texture(16, 16), [], () => result = "saved", () => result = "refused");
        game.Until(() => result != "", "The result");
        Assert.Equal("refused", result);
    }

    [Fact]
    public void A_new_drawing_that_is_saved_again_before_the_server_answers_is_stored_once()
    {
        var before = GetOwnImages(ImageType.Spray).Count;
        var (saver, savedCount) = (new DrawSaver(), 0);
        // The game doesn't run between the two calls, so the second save starts before the first
        // can be answered. Both have to report success.
        for (var i = 0; i < 2; i++) saver.AutoSave(new Texture(16, 16), [], () => savedCount++, () => { });
        game.Until(() => savedCount == 2, "The results");
        // Gives a second copy the time to arrive, if one was sent.
        game.Run(1);
        Assert.Equal(before + 1, GetOwnImages(ImageType.Spray).Count);
        Assert.Equal(Me.SprayIndex, GetOwnImages(ImageType.Spray)[^1].Index);
        Assert.Empty(game.Errors);
    }

    /// <summary>This happens if the player has continued with an interrupted drawing after deleting its spray on another computer.</summary>
    [Fact]
    public void A_spray_that_was_deleted_while_it_was_edited_is_saved_as_a_new_one()
    {
        var result = "";
        new DrawSaver().AutoSave(new Texture(16, 16), [], () => result = "added", () => { });
        game.Until(() => result == "added", "The spray");
        var old = GetOwnImages(ImageType.Spray)[^1];
        OperPlayerDeleteImage.DoOperation(old.Index);
        game.Run(0.5);
        // This saver still refers to the deleted spray, so there is nothing that it could replace.
        // The player isn't bothered with a message about it.
        new DrawSaver(old).AutoSave(new Texture(16, 16), [], () => result = "saved", () => result = "refused");
        game.Run(1);
        var saved = GetOwnImages(ImageType.Spray)[^1];
        Assert.Equal(("saved", Me.SprayIndex, null), (result, saved.Index, RunningGame.Message));
        Assert.NotEqual(old.Index, saved.Index);
        Assert.Empty(game.Errors);
    }

    /// <summary>
    /// Keeps the callback for success instead of calling it, so a test decides when the answer
    /// comes, if at all. Each save overwrites Answer, so a test that needs an earlier one has to
    /// copy it first.
    /// </summary>
    sealed class SlowSaver : IDrawSaver
    {
        public Action Answer { get; private set; } = () => { };
        public void AutoSave(Texture texture, List<int> colours, Action saved, Action failed) => Answer = saved;
    }

    [Fact]
    public void A_drawing_that_is_being_saved_when_a_match_starts_does_not_come_back()
    {
        var saver = new SlowSaver();
        DrawPanel.Popup(16, saver);
        game.Run(0.1);
        Drawing.Fill(new(1, 2, 3, 255), (0, 0));
        Click(Studio.mySaveBtn);
        game.Server.Start(Me.Id, 10);
        game.WaitForMatch();
        // The answer comes during the match, when the studio is gone. The change then counts as
        // saved, so there is nothing to bring back in the lobby.
        saver.Answer();
        LobbyManager.Instance.ReturnToLobby();
        game.Run(5);
        Assert.Equal((null, null), (Scenes.Find<DrawPanel>(), RunningGame.Message));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_studio_can_be_used_again_if_a_save_is_never_answered()
    {
        var saver = new SlowSaver();
        DrawPanel.Popup(16, saver);
        game.Run(0.1);
        Click(Studio.mySaveBtn);
        Assert.True(Studio.mySaveMask.Active);
        // Longer than the studio waits for an answer, after which it lifts the mask and shows a
        // message.
        game.Run(15);
        Assert.False(Studio.mySaveMask.Active);
        Assert.NotNull(RunningGame.Message);

        // An answer that arrives too late must not mark later changes as saved, not even while they are being saved.
        var drawing = Scenes.Find<DrawPad>()!.myDrawImage;
        var lateAnswer = saver.Answer;
        drawing.Fill(new(1, 2, 3, 255), (0, 0));
        lateAnswer();
        Assert.True(drawing.myHistory.DirtySinceLastSave);
        WindowManager.Instance.CloseLast();
        Click(Studio.mySaveBtn);
        // The second save is under way, but this answer belongs to the first. It must neither lift
        // the mask nor mark the drawing as saved, which only the answer to the second save below
        // does.
        lateAnswer();
        Assert.Equal((true, true), (Studio.mySaveMask.Active, drawing.myHistory.DirtySinceLastSave));
        saver.Answer();
        Assert.False(drawing.myHistory.DirtySinceLastSave);
    }

    [Fact]
    public void A_photo_becomes_the_players_icon_until_it_is_deleted()
    {
        WindowManager.Instance.Popup(WindowName.SELECT_ICON_PANEL);
        game.Run(0.1);
        var icon = Me.Icon;
        var window = Scenes.Find<SelectIconPanel>()!;
        Click(Scenes.Find<PhotoAddBtn>()!.myPickBtn);
        // Hands over a picture as the device would after the player has picked one, as a PNG in
        // Base64.
        DeviceManager.Instance.PickImageCallback(Convert.ToBase64String(new Texture(300, 200).ToPng()));
        game.Run(2);
        Assert.Equal(GetOwnImages(ImageType.Photo).Single().FileName, Me.Icon);
        var photo = window.myIconSlot.FindAllInChildren<PlayerImageItem>().Single();
        Assert.True(photo.myBtn.IsOn);
        Click(photo.myRemoteImage.myDeleteBtn!);
        // The window closes before the answer comes.
        Scenes.Find<ConfirmDialog>()!.myConfirmBtn!.Click();
        WindowManager.Instance.CloseAll();
        game.Run(1);
        // Without the photo he falls back to the first of his active icons, whose file is numbered
        // by the last three digits of its id: 2007 would give pi7.
        Assert.Equal(($"PlayerIcon/pi{Me.ActivePlayerIconIds[0] % 1000}", 0), (Me.Icon, GetOwnImages(ImageType.Photo).Count));
        Assert.NotEqual("", icon);
        Assert.Empty(game.Errors);
    }
}
