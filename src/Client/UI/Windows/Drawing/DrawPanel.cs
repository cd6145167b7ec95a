using Base;
using Engine;

namespace Client;

/// <summary>
/// An editor for sprays. The mouse draws with the selected tool. On a touch screen, one hand moves the pen while the other holds the button
/// or the key of the pen or the eraser. The tool draws for as long as it is held.
/// </summary>
public sealed class DrawPanel : Component
{
    /// <summary>Seconds after which saving counts as failed if the server doesn't answer.</summary>
    const double SaveTimeoutSeconds = 15;

    static readonly int[] myScaleRate = [1, 2, 4, 8];

    public DrawPad myDrawPad;
    public DrawPen myPen;

    /// <summary>Instructions for drawing with the mouse or by touch.</summary>
    public Text myHint;
    public ColorPicker myColorPicker;

    /// <summary>The drawing in its original size.</summary>
    public RawImage myPreview;
    public TransparentBG myPreivewBG;

    public HoldToolToggle myPenBtn, myEraserBtn;

    /// <summary>The animation of the pen's button, which plays if a finger has moved the pen without drawing.</summary>
    public AutoplayAnimation myPenHop;
    public Button myUndoBtn, myRedoBtn, myClearBtn, myMoveBtn, mySaveBtn, myCancelBtn;

    /// <summary>Tools that act at the pen's position when touched. With the mouse, they act on the next click on the drawing.</summary>
    public Toggle myFillBtn, myScaleBtn;
    public Toggle myShowGridBtn;
    public Text myScaleRateText;

    /// <summary>Shown while the whole drawing is being moved. It contains an arrow for each direction.</summary>
    public SceneObject myMoveArrow;
    public List<MoveImageBtn> myMoveBtnList;

    /// <summary>Covers the window while the drawing is being saved.</summary>
    public SceneObject mySaveMask;

    IDrawSaver mySaver = null!;

    /// <summary>The source of the current stroke: a tool whose button or key is held, or the pad for the mouse; otherwise null.</summary>
    Component? myDrawingSource;
    (int X, int Y) myLastPos;
    int myScaleIndex;
    bool myIsMoveMode, myHasDrawn;
    double mySaveStart;
    (int PlayerId, ServerConfig Server) owner;

    DrawImage Image => myDrawPad.myDrawImage;
    DrawHistroy myHistory => Image.myHistory;

    /// <summary>Whether a dialog covers this window or the drawing is being saved.</summary>
    bool IsCovered
    {
        get
        {
            var top = WindowManager.Instance.GetTopWindow();
            return mySaveMask.Active || top is { myMaskType: not WinMaskType.None } && top.Obj != Obj;
        }
    }

    /// <param name="size">Width and height of the new drawing, in pixels.</param>
    public static void Popup(int size, IDrawSaver saver) => WindowManager.Open<DrawPanel>().Init(new DrawImage(size), null, saver);

    /// <summary>Opens an existing drawing.</summary>
    public static void Popup(Texture texture, List<int> colours, IDrawSaver saver) =>
        WindowManager.Open<DrawPanel>().Init(new DrawImage(texture.Width, texture), colours, saver);

    /// <summary>Continues with the player's interrupted drawing, if there is one.</summary>
    public static void PopupInterrupted()
    {
        if (MeManager.Instance.InterruptedDrawing is not { } drawing || drawing.Owner != MeManager.Instance.Account) return;
        MeManager.Instance.InterruptedDrawing = null;
        // The server may have confirmed a save after the interruption.
        if (!drawing.Image.myHistory.DirtySinceLastSave) return;
        WindowManager.Open<DrawPanel>().Init(drawing.Image, drawing.Colours, drawing.Saver);
    }

    protected override void WhenCreated()
    {
        BindColours();
        BindTools();
        BindButtons();
    }

    void BindColours()
    {
        myColorPicker.OnColorChanged += myPen.SetPenColor;
        myColorPicker.OnColorReplaceStart += () => myHistory.StartRecord();
        myColorPicker.OnColorReplace += (oldColour, newColour) => Image.ReplaceColor(oldColour, newColour);
        myColorPicker.OnColorReplaceEnd += confirmed => myHistory.EndRecord(confirmed);
        foreach (var swatch in myColorPicker.myColorUnits) swatch.myBtn.Clicked += () =>
        {
            if (!myFillBtn.IsOn) myPenBtn.IsOn = true;
        };
    }

    void BindTools()
    {
        foreach (var tool in new[] { myPenBtn, myEraserBtn })
        {
            tool.OnHeld += held =>
            {
                // Ignore keys while something covers this window.
                if (held && IsCovered) return;
                if (held) tool.IsOn = true;
                Hold(tool, held);
            };
            tool.OnDragged += myDrawPad.Drag;
        }
        // The cursor is white while the eraser is selected.
        myEraserBtn.Changed += on => myPen.SetPenColor(on ? Colour.Clear : myColorPicker.CurrentColor);
        myDrawPad.OnMouseButton += HandleMouse;
        myDrawPad.OnPenMoved += () =>
        {
            if (myDrawingSource != null) Draw();
        };
        myDrawPad.OnDragEnded += ShowDrawHint;
        myDrawPad.OnWheel += closer => Scale(Math.Clamp(myScaleIndex + closer, 0, myScaleRate.Length - 1));
        ApplyOnTouch(myFillBtn, Fill);
        ApplyOnTouch(myScaleBtn, Zoom);
    }

    /// <summary>Makes a tool act at the pen's position as soon as it is touched.</summary>
    void ApplyOnTouch(Toggle tool, Action action) => tool.Changed += on =>
    {
        if (!on || !Input.LastInputWasTouch) return;
        action();
        myPenBtn.IsOn = true;
    };

    /// <summary>Explains how to draw by touch after a finger has moved the pen. If nothing was drawn, the pen's button hops.</summary>
    void ShowDrawHint()
    {
        // Enabling the animation plays it.
        myPenHop.Enabled = false;
        myPenHop.Enabled = !myHasDrawn && !myIsMoveMode;
        myHasDrawn = false;
        myHint.Content = Translate("draw_hold");
    }

    void BindButtons()
    {
        // Subscribed first, so that the mixed colour is applied before anything else happens to the drawing.
        foreach (var button in new[] { myUndoBtn, myRedoBtn, myClearBtn, myMoveBtn, mySaveBtn }) button.Clicked += myColorPicker.EndMixing;
        myUndoBtn.Clicked += () => myHistory.Undo();
        myRedoBtn.Clicked += () => myHistory.Redo();
        myClearBtn.Clicked += () => ConfirmDialog.Popup(Translate("draw_clear_question"), () => Record(Image.Clear), null);
        myShowGridBtn.Changed += on => myDrawPad.myDrawGrid.Obj.Active = on;
        myMoveBtn.Clicked += () => Move(!myIsMoveMode);
        foreach (var arrow in myMoveBtnList) arrow.myButton.Clicked += () => Image.Move((int)arrow.myDir.X, (int)arrow.myDir.Y);
        mySaveBtn.Clicked += () => Save(null);
        myCancelBtn.Clicked += () => AskToSave(Close);
    }

    protected override void WhenEnabled() => Loop.InterceptClose = () =>
    {
        // If the question is already open, closing the game again quits without saving.
        if (!myHistory.DirtySinceLastSave || WindowManager.Instance.IsWindowPopup(WindowName.BUTTON_3_DIALOG)) return false;
        AskToSave(Loop.Quit);
        return true;
    };

    protected override void WhenDisabled()
    {
        Loop.InterceptClose = null;
        Move(false);
    }

    // The window is still open if the connection was lost or a match has started.
    protected override void WhenDestroyed()
    {
        if (Obj.Active && Image is { myHistory.DirtySinceLastSave: true } drawing)
            MeManager.Instance.InterruptedDrawing = new(owner, drawing, myColorPicker.GetColors(), mySaver);
    }

    void Init(DrawImage image, List<int>? colours, IDrawSaver saver)
    {
        (mySaver, owner) = (saver, MeManager.Instance.Account);
        (myDrawingSource, myIsMoveMode) = (null, false);
        myDrawPad.Init(image);
        myPreview.Texture = image.Texture;
        myPreivewBG.Init(0, 0, image.Size, image.Size);
        myColorPicker.LoadColors(colours);
        myPen.SetPenColor(myColorPicker.CurrentColor);
        myPenBtn.IsOn = true;
        myHint.Content = Translate(Input.LastInputWasTouch ? "draw_hold" : "draw_mouse");
        Scale(0);
        Move(false);
        mySaveMask.Active = false;
    }

    static string Translate([TextKey] string key) => LanguageManager.Instance.GetText(key);

    // ---- drawing

    void HandleMouse(bool pressed)
    {
        if (myIsMoveMode) return;
        if (!pressed || myPenBtn.IsOn || myEraserBtn.IsOn) Hold(myDrawPad, pressed);
        else if (myFillBtn.IsOn) Fill();
        else
        {
            Zoom();
            // Return to the pen, because a player who has zoomed in wants to draw there.
            myPenBtn.IsOn = true;
        }
    }

    void Hold(Component source, bool held)
    {
        if (!held)
        {
            if (myDrawingSource != source) return;
            myDrawingSource = null;
            myHistory.EndRecord();
            return;
        }
        if (myDrawingSource != null || myIsMoveMode) return;
        myColorPicker.EndMixing();
        myDrawingSource = source;
        myHistory.StartRecord();
        myLastPos = myDrawPad.PenPos;
        Draw();
    }

    void Draw()
    {
        Image.DoPaint(myEraserBtn.IsOn ? Colour.Clear : myColorPicker.CurrentColor, myDrawPad.PenPos, myLastPos);
        myLastPos = myDrawPad.PenPos;
        myHasDrawn = true;
    }

    void Fill()
    {
        myColorPicker.EndMixing();
        Record(() => Image.Fill(myColorPicker.CurrentColor, myDrawPad.PenPos));
    }

    void Zoom() => Scale((myScaleIndex + 1) % myScaleRate.Length);

    protected override void EachFrame()
    {
        if (mySaveMask.Active && Time.RealSeconds - mySaveStart > SaveTimeoutSeconds) EndSave(mySaveStart, "draw_save_failed");
        myUndoBtn.Interactable = !myIsMoveMode && myHistory.CanUndo;
        myRedoBtn.Interactable = !myIsMoveMode && myHistory.CanRedo;
    }

    /// <summary>Runs a change as a single undo step.</summary>
    void Record(Action change)
    {
        myHistory.StartRecord();
        change();
        myHistory.EndRecord();
    }

    void Scale(int index)
    {
        myScaleIndex = index;
        myScaleRateText.Content = index == 0 ? Translate("draw_zoom") : $"x{myScaleRate[index]}";
        myDrawPad.Scale(myScaleRate[index]);
    }

    /// <summary>Starts or ends moving the whole drawing. All moves in between are a single undo step.</summary>
    void Move(bool begin)
    {
        if (begin) myHistory.StartRecord();
        else if (myIsMoveMode) myHistory.EndRecord();
        myIsMoveMode = begin;
        myMoveArrow.Active = begin;
        myPen.Obj.Active = !begin;
        Control[] controls = [myPenBtn, myEraserBtn, myScaleBtn, myFillBtn, myClearBtn, myCancelBtn, myColorPicker.myOpenSelectorBtn];
        foreach (var control in controls) control.Interactable = !begin;
    }

    // ---- saving and closing

    void Save(Action? saved)
    {
        mySaveMask.Active = true;
        var start = mySaveStart = Time.RealSeconds;
        var image = Image;
        mySaver.AutoSave(image.Texture, myColorPicker.GetColors(), () =>
        {
            // After the timeout, the player may have changed the drawing, so it doesn't count as saved.
            if (!EndSave(start, "draw_saved")) return;
            image.myHistory.Save();
            saved?.Invoke();
        }, () => EndSave(start, "draw_save_failed"));
    }

    /// <returns>Whether the player was still waiting for the result of the save that began at that time.</returns>
    bool EndSave(double start, [TextKey] string message)
    {
        if (!mySaveMask.Active || start != mySaveStart) return false;
        mySaveMask.Active = false;
        MessageDialog.Popup(Translate(message));
        return true;
    }

    /// <summary>Runs an action that closes the editor. If there are unsaved changes, first asks the player whether to save them.</summary>
    public static void AskToSaveBefore(Action next)
    {
        if (Scenes.Find<DrawPanel>() is { } panel) panel.AskToSave(next);
        else next();
    }

    void AskToSave(Action next)
    {
        myColorPicker.EndMixing();
        if (myHistory.DirtySinceLastSave) Button3Dialog.Popup(Translate("draw_leave_question"), () => Save(next), next);
        else next();
    }

    void Close() => WindowManager.Instance.Close(Obj);
}

/// <summary>A drawing with unsaved changes whose player had to leave the lobby.</summary>
public sealed record InterruptedDrawing(
    (int PlayerId, ServerConfig Server) Owner, DrawImage Image, List<int> Colours, IDrawSaver Saver);

/// <summary>A button that moves the whole drawing by one pixel.</summary>
public sealed class MoveImageBtn : Component
{
    public Button myButton;

    /// <summary>How many pixels the drawing moves to the right and up.</summary>
    public System.Numerics.Vector2 myDir;
}
