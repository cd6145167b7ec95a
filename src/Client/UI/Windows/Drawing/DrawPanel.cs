using Base;
using Engine;

namespace Client;

/// <summary>
/// A small studio for sprays. The mouse draws where it is, with the tool that was chosen last. On a screen that is touched one hand moves
/// the pen over the paper, the other holds the button of the pen or the eraser, or its key: it draws as long as that is held.
/// </summary>
public sealed class DrawPanel : Component
{
    /// <summary>Seconds after which a server that says nothing won't any more.</summary>
    const double SaveTimeoutSeconds = 15;

    static readonly int[] myScaleRate = [1, 2, 4, 8];

    public DrawPad myDrawPad;
    public DrawPen myPen;

    /// <summary>Says how one draws, with the mouse or with fingers.</summary>
    public Text myHint;
    public ColorPicker myColorPicker;

    /// <summary>The drawing in its own size, and what shows where it is clear.</summary>
    public RawImage myPreview;
    public TransparentBG myPreivewBG;

    public HoldToolToggle myPenBtn, myEraserBtn;

    /// <summary>Shows which button draws to somebody who has dragged the pen without it.</summary>
    public AutoplayAnimation myPenHop;
    public Button myUndoBtn, myRedoBtn, myClearBtn, myMoveBtn, mySaveBtn, myCancelBtn;

    /// <summary>They act at once where a finger has left the pen, and with the mouse where it clicks next.</summary>
    public Toggle myFillBtn, myScaleBtn;
    public Toggle myShowGridBtn;
    public Text myScaleRateText;

    /// <summary>Shown while the whole drawing is moved: the arrows, each with its way.</summary>
    public SceneObject myMoveArrow;
    public List<MoveImageBtn> myMoveBtnList;

    /// <summary>Lies over everything while the drawing is being saved.</summary>
    public SceneObject mySaveMask;

    IDrawSaver mySaver = null!;

    /// <summary>What holds the pen or the eraser to the paper: a tool's own button or key, or with the mouse the paper.</summary>
    Component? myDrawingSource;
    (int X, int Y) myLastPos;
    int myScaleIndex;
    bool myIsMoveMode, myHasDrawn;
    double mySaveStart;

    DrawImage Image => myDrawPad.myDrawImage;
    DrawHistroy myHistory => Image.myHistory;

    /// <summary>Whether the player is asked or told something, or has to wait until his drawing is saved.</summary>
    bool IsCovered
    {
        get
        {
            var top = WindowManager.Instance.GetTopWindow();
            return mySaveMask.Active || top is { myMaskType: not WinMaskType.None } && top.Obj != Obj;
        }
    }

    /// <param name="size">A new drawing of so many dots each way.</param>
    public static void Popup(int size, IDrawSaver saver) => WindowManager.Open<DrawPanel>().Init(new DrawImage(size), null, saver);

    /// <summary>Goes on with a drawing.</summary>
    public static void Popup(Texture texture, List<int> colors, IDrawSaver saver) =>
        WindowManager.Open<DrawPanel>().Init(new DrawImage(texture.Width, texture), colors, saver);

    protected override void WhenCreated()
    {
        FollowColours();
        FollowTools();
        FollowButtons();
    }

    void FollowColours()
    {
        myColorPicker.OnColorChanged += myPen.SetPenColor;
        myColorPicker.OnColorReplaceStart += () => myHistory.StartRecord();
        myColorPicker.OnColorReplace += (before, now) => Image.ReplaceColor(before, now);
        myColorPicker.OnColorReplaceEnd += confirmed => myHistory.EndRecord(confirmed);
        foreach (var swatch in myColorPicker.myColorUnits) swatch.myBtn.Clicked += () =>
        {
            if (!myFillBtn.IsOn) myPenBtn.IsOn = true;
        };
    }

    void FollowTools()
    {
        foreach (var tool in new[] { myPenBtn, myEraserBtn })
        {
            tool.OnHeld += held =>
            {
                // A key is felt through all that lies over the studio.
                if (held && IsCovered) return;
                if (held) tool.IsOn = true;
                Hold(tool, held);
            };
            tool.OnDragged += myDrawPad.Drag;
        }
        // An eraser has no colour.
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

    /// <summary>Lets a tool act where a finger has left the pen.</summary>
    void ApplyOnTouch(Toggle tool, Action work) => tool.Changed += on =>
    {
        if (!on || !Input.LastInputWasTouch) return;
        work();
        myPenBtn.IsOn = true;
    };

    /// <summary>A finger has moved the pen, perhaps without drawing.</summary>
    void ShowDrawHint()
    {
        // Switched on, it hops.
        myPenHop.Enabled = false;
        myPenHop.Enabled = !myHasDrawn && !myIsMoveMode;
        myHasDrawn = false;
        myHint.Content = Translate("draw_hold");
    }

    void FollowButtons()
    {
        // Before anything else is done to the drawing.
        foreach (var button in new[] { myUndoBtn, myRedoBtn, myClearBtn, myMoveBtn, mySaveBtn }) button.Clicked += myColorPicker.EndMixing;
        myUndoBtn.Clicked += () => myHistory.Undo();
        myRedoBtn.Clicked += () => myHistory.Redo();
        myClearBtn.Clicked += () => ConfirmDialog.Popup(Translate("draw_clear_question"), () => Record(Image.Clear), null);
        myShowGridBtn.Changed += on => myDrawPad.myDrawGrid.Obj.Active = on;
        myMoveBtn.Clicked += () => Move(!myIsMoveMode);
        foreach (var arrow in myMoveBtnList) arrow.myButton.Clicked += () => Image.Move((int)arrow.myDir.X, (int)arrow.myDir.Y);
        mySaveBtn.Clicked += () => Save(null);
        myCancelBtn.Clicked += () =>
        {
            if (myIsMoveMode) Move(false);
            else AskToSave(Close);
        };
    }

    protected override void WhenEnabled() => Loop.InterceptClose = () =>
    {
        // Whoever closes the window a second time means it.
        if (!myHistory.DirtySinceLastSave || WindowManager.Instance.IsWindowPopup(WindowName.BUTTON_3_DIALOG)) return false;
        AskToSave(Loop.Quit);
        return true;
    };

    protected override void WhenDisabled()
    {
        Loop.InterceptClose = null;
        Move(false);
    }

    void Init(DrawImage image, List<int>? colors, IDrawSaver saver)
    {
        mySaver = saver;
        (myDrawingSource, myIsMoveMode) = (null, false);
        myDrawPad.Init(image);
        myPreview.Texture = image.Texture;
        myPreivewBG.Init(0, 0, image.Size, image.Size);
        myColorPicker.LoadColors(colors);
        myPen.SetPenColor(myColorPicker.CurrentColor);
        myPenBtn.IsOn = true;
        myHint.Content = Translate(Input.LastInputWasTouch ? "draw_hold" : "draw_mouse");
        Scale(0);
        Move(false);
        mySaveMask.Active = false;
    }

    static string Translate([TextKey] string key) => LanguageManager.Instance.GetText(key);

    // ---- drawing

    /// <summary>The mouse is pressed on the paper, or let go.</summary>
    void HandleMouse(bool pressed)
    {
        if (myIsMoveMode) return;
        if (!pressed || myPenBtn.IsOn || myEraserBtn.IsOn) Hold(myDrawPad, pressed);
        else if (myFillBtn.IsOn) Fill();
        else
        {
            Zoom();
            // Whoever looks closer wants to draw there.
            myPenBtn.IsOn = true;
        }
    }

    void Hold(Component hand, bool held)
    {
        if (!held)
        {
            if (myDrawingSource != hand) return;
            myDrawingSource = null;
            myHistory.EndRecord();
            return;
        }
        if (myDrawingSource != null || myIsMoveMode) return;
        myColorPicker.EndMixing();
        myDrawingSource = hand;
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
        if (mySaveMask.Active && Time.RealSeconds - mySaveStart > SaveTimeoutSeconds) EndSave("draw_save_failed");
        myUndoBtn.Interactable = !myIsMoveMode && myHistory.CanUndo;
        myRedoBtn.Interactable = !myIsMoveMode && myHistory.CanRedo;
    }

    /// <summary>Does something that can be undone by one step.</summary>
    void Record(Action work)
    {
        myHistory.StartRecord();
        work();
        myHistory.EndRecord();
    }

    void Scale(int index)
    {
        myScaleIndex = index;
        myScaleRateText.Content = index == 0 ? Translate("draw_zoom") : $"x{myScaleRate[index]}";
        myDrawPad.Scale(myScaleRate[index]);
    }

    /// <summary>Begins to move the whole drawing, or ends it. All the way together is one step.</summary>
    void Move(bool begin)
    {
        if (begin) myHistory.StartRecord();
        else if (myIsMoveMode) myHistory.EndRecord();
        myIsMoveMode = begin;
        myMoveArrow.Active = begin;
        myPen.Obj.Active = !begin;
        Control[] others = [myPenBtn, myEraserBtn, myScaleBtn, myFillBtn, myClearBtn, myColorPicker.myOpenSelectorBtn];
        foreach (var other in others) other.Interactable = !begin;
    }

    // ---- the end

    void Save(Action? saved)
    {
        mySaveMask.Active = true;
        mySaveStart = Time.RealSeconds;
        var image = Image;
        mySaver.AutoSave(image.Texture, myColorPicker.GetColors(), () =>
        {
            // After a late answer he may have drawn on.
            if (!EndSave("draw_saved")) return;
            image.myHistory.Save();
            saved?.Invoke();
        }, () => EndSave("draw_save_failed"));
    }

    /// <returns>Whether the player still waited for it.</returns>
    bool EndSave([TextKey] string message)
    {
        if (!mySaveMask.Active) return false;
        mySaveMask.Active = false;
        MessageDialog.Popup(Translate(message));
        return true;
    }

    /// <summary>Does something that closes the studio if it is open. A drawing that isn't saved is asked for first.</summary>
    public static void AskToSaveBefore(Action next)
    {
        if (Scenes.Find<DrawPanel>() is { } studio) studio.AskToSave(next);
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

/// <summary>
/// A tool that works as long as its key is held, or a finger on its button, which can move the pen too. The mouse only chooses it.
/// </summary>
public sealed class HoldToolToggle : Toggle, IDrag
{
    public Key myKey;

    bool held, hasFinger;

    /// <summary>Tells when it is taken and when it is let go.</summary>
    public event Action<bool>? OnHeld;
    public event Action<System.Numerics.Vector2>? OnDragged;

    public override void PointerPressed(PointerEvent pointer)
    {
        base.PointerPressed(pointer);
        hasFinger = pointer.Pointer > 0;
    }

    public void Dragged(PointerEvent pointer)
    {
        if (hasFinger) OnDragged?.Invoke(pointer.Delta);
    }

    protected override void EachFrame()
    {
        var isTouched = hasFinger && IsPressed;
        var now = IsUsable && (isTouched || Input.IsHeld(myKey));
        if (held == now) return;
        held = now;
        OnHeld?.Invoke(now);
    }
}

/// <summary>Moves the whole drawing by one dot.</summary>
public sealed class MoveImageBtn : Component
{
    public Button myButton;

    /// <summary>Right and up.</summary>
    public System.Numerics.Vector2 myDir;
}
