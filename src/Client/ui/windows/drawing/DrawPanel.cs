using Base;
using Engine;

namespace Client;

/// <summary>
/// A small studio for sprays. The mouse draws on the paper, with the tool that was taken last. Whoever holds the button or the key of one draws
/// wherever he moves the pen.
/// </summary>
public sealed class DrawPanel : Component
{
    /// <summary>Seconds after which a server that says nothing won't any more.</summary>
    const double LongestSave = 15;

    static readonly int[] myScaleRate = [1, 2, 4, 8];

    public DrawPad myDrawPad;
    public DrawPen myPen;
    public ColorPicker myColorPicker;

    /// <summary>The drawing in its own size.</summary>
    public RawImage myPreview;

    public DrawHold myPenBtn, myEraserBtn;

    public Button myUndoBtn, myRedoBtn, myScaleBtn, myFillBtn, myClearBtn, myMoveBtn, mySaveBtn, myCancelBtn;
    public Toggle myShowGridBtn;
    public Text myScaleRateText;

    /// <summary>Shown while the whole drawing is moved: the arrows, each with its way.</summary>
    public SceneObject myMoveArrows;
    public List<MoveImageBtn> myMoveBtnList;

    /// <summary>Lies over everything while the drawing is being saved.</summary>
    public SceneObject mySaveMask;

    IDrawSaver mySaver = null!;
    DrawHold myTool = null!;

    /// <summary>The tool that draws now.</summary>
    DrawHold? myHeld;
    (int X, int Y) myLastPos;
    int myScaleIndex;
    bool myIsMoveMode;
    double mySaveStart;

    DrawImage Image => myDrawPad.Image;

    /// <param name="size">A new drawing of so many dots each way.</param>
    public static void Popup(int size, IDrawSaver saver) => WindowManager.Open<DrawPanel>().Init(new DrawImage(size), null, saver);

    /// <summary>Goes on with a drawing.</summary>
    public static void Popup(Texture texture, List<int> colors, IDrawSaver saver) =>
        WindowManager.Open<DrawPanel>().Init(new DrawImage(texture.Width, texture), colors, saver);

    protected override void WhenCreated()
    {
        myColorPicker.OnColorChanged += colour =>
        {
            myPen.SetPenColor(colour);
            Take(myPenBtn);
        };
        myColorPicker.OnColorReplaceStart += () => Image.StartRecord();
        myColorPicker.OnColorReplace += (before, now) => Image.ReplaceColor(before, now);
        myColorPicker.OnColorReplaceEnd += confirmed => Image.EndRecord(confirmed);
        foreach (var tool in new[] { myPenBtn, myEraserBtn })
        {
            tool.OnHeld += Hold;
            tool.OnDragged += myDrawPad.Drag;
        }
        // Before anything else is done to the drawing.
        foreach (var button in new[] { myUndoBtn, myRedoBtn, myFillBtn, myClearBtn, myMoveBtn, mySaveBtn }) button.Clicked += myColorPicker.EndMixing;
        myDrawPad.OnHeld += held =>
        {
            myLastPos = myDrawPad.PenPos;
            if (!myTool.IsHeld) Hold(myTool, held);
        };
        myUndoBtn.Clicked += () => Image.Undo();
        myRedoBtn.Clicked += () => Image.Redo();
        myFillBtn.Clicked += () =>
        {
            // The click that has shown where has left a dot there.
            if (Image.HasJustDotted(myDrawPad.PenPos)) Image.Undo();
            Record(() => Image.Fill(myColorPicker.CurrentColor, myDrawPad.PenPos));
        };
        myClearBtn.Clicked += () => ConfirmDialog.Popup(Text("draw_clear_question"), () => Record(Image.Clear), null);
        myScaleBtn.Clicked += () => Scale((myScaleIndex + 1) % myScaleRate.Length);
        myShowGridBtn.Changed += on => myDrawPad.myDrawGrid.Obj.Active = on;
        myMoveBtn.Clicked += () => Move(!myIsMoveMode);
        foreach (var arrow in myMoveBtnList) arrow.myButton.Clicked += () => Image.Move((int)arrow.myDir.X, (int)arrow.myDir.Y);
        mySaveBtn.Clicked += () => Save(null);
        myCancelBtn.Clicked += () => AskToSave(Close);
    }

    protected override void WhenDisabled() => Move(false);

    void Init(DrawImage image, List<int>? colors, IDrawSaver saver)
    {
        mySaver = saver;
        (myHeld, myIsMoveMode) = (null, false);
        myDrawPad.Init(image);
        myPreview.Texture = image.Texture;
        myColorPicker.LoadColors(colors);
        Scale(0);
        Move(false);
        mySaveMask.Active = false;
    }

    static string Text([TextKey] string key) => LanguageManager.Instance.GetText(key);

    // ---- drawing

    void Take(DrawHold tool)
    {
        myTool = tool;
        myPen.Change2Eraser(tool == myEraserBtn);
    }

    void Hold(DrawHold tool, bool held)
    {
        if (!held && myHeld == tool)
        {
            myHeld = null;
            Image.EndRecord();
        }
        if (!held || myHeld != null || myIsMoveMode) return;
        myColorPicker.EndMixing();
        Take(tool);
        myHeld = tool;
        Image.StartRecord();
        myLastPos = myDrawPad.PenPos;
        // A button that is only clicked takes its tool and leaves the drawing alone.
        if (!tool.IsPressed) Draw();
    }

    void Draw()
    {
        Image.DoPaint(myHeld == myEraserBtn ? Colour.Clear : myColorPicker.CurrentColor, myDrawPad.PenPos, myLastPos);
        myLastPos = myDrawPad.PenPos;
    }

    protected override void EachFrame()
    {
        if (mySaveMask.Active && Time.RealSeconds - mySaveStart > LongestSave) EndSave("draw_save_failed");
        if (myHeld != null && myDrawPad.PenPos != myLastPos) Draw();
        myUndoBtn.Interactable = !myIsMoveMode && Image.CanUndo;
        myRedoBtn.Interactable = !myIsMoveMode && Image.CanRedo;
    }

    /// <summary>Does something that can be undone by one step.</summary>
    void Record(Action work)
    {
        Image.StartRecord();
        work();
        Image.EndRecord();
    }

    void Scale(int index)
    {
        myScaleIndex = index;
        myScaleRateText.Content = index == 0 ? Text("draw_zoom") : $"x{myScaleRate[index]}";
        myDrawPad.Scale(myScaleRate[index]);
    }

    /// <summary>Begins to move the whole drawing, or ends it. All the way together is one step.</summary>
    void Move(bool begin)
    {
        if (begin) Image.StartRecord();
        else if (myIsMoveMode) Image.EndRecord();
        myIsMoveMode = begin;
        myMoveArrows.Active = begin;
        myPen.Obj.Active = !begin;
        foreach (var tool in new Control[] { myPenBtn, myEraserBtn, myScaleBtn, myFillBtn, myClearBtn, myCancelBtn, myColorPicker.myOpenSelectorBtn }) tool.Interactable = !begin;
    }

    // ---- the end

    void Save(Action? saved)
    {
        mySaveMask.Active = true;
        mySaveStart = Time.RealSeconds;
        var image = Image;
        mySaver.AutoSave(image.Texture, myColorPicker.GetColors(), () =>
        {
            image.Save();
            if (EndSave("draw_saved")) saved?.Invoke();
        }, () => EndSave("draw_save_failed"));
    }

    /// <returns>Whether the player still waited for it.</returns>
    bool EndSave([TextKey] string message)
    {
        if (!mySaveMask.Active) return false;
        mySaveMask.Active = false;
        MessageDialog.Popup(Text(message));
        return true;
    }

    /// <summary>Does something that closes the studio if it is open. A drawing that isn't saved is asked for first.</summary>
    public static void LeaveFor(Action next)
    {
        if (Scenes.Find<DrawPanel>() is { } studio) studio.AskToSave(next);
        else next();
    }

    void AskToSave(Action next)
    {
        myColorPicker.EndMixing();
        if (Image.DirtySinceLastSave) Button3Dialog.Popup(Text("draw_leave_question"), () => Save(next), next);
        else next();
    }

    void Close() => WindowManager.Instance.Close(Obj);
}

/// <summary>A tool that works as long as its button or its key is held. The hand that holds it can move the pen too.</summary>
public sealed class DrawHold : Control, IDrag
{
    public Key myKey;

    public bool IsHeld { get; private set; }

    /// <summary>Tells when it is taken and when it is let go.</summary>
    public event Action<DrawHold, bool>? OnHeld;
    public event Action<System.Numerics.Vector2>? OnDragged;

    public void Dragged(PointerEvent pointer) => OnDragged?.Invoke(pointer.Delta);

    protected override void EachFrame()
    {
        var now = IsUsable && (IsPressed || Input.IsHeld(myKey));
        if (IsHeld != now) OnHeld?.Invoke(this, IsHeld = now);
    }
}

/// <summary>Moves the whole drawing by one dot.</summary>
public sealed class MoveImageBtn : Component
{
    public Button myButton;

    /// <summary>Right and up.</summary>
    public System.Numerics.Vector2 myDir;
}
