using System.Globalization;
using System.Numerics;
using Base;

namespace Engine;

/// <summary>A text field with one line or several.</summary>
public class InputField : Control, IFocus, IFocusedFrame, IDrag, ICancel
{
    string text = "", originalText = "";
    string composition = "";
    int caret, selectionAnchor;
    double caretShownSince;
    bool hasFocus, isRejected;

    /// <summary>Whether text was being composed when the frame began. The keys of the frame were then meant for the input method.</summary>
    bool wasComposing;
    float scrollOffset;
    Caret? caretElement;

    /// <summary>Shows the text that is edited.</summary>
    public Text Shown;

    /// <summary>Shown while the field is empty.</summary>
    public Text? Hint;

    /// <summary>Maximum number of characters; 0 for no limit.</summary>
    public int Limit;

    /// <summary>Whether dots are shown instead of the characters.</summary>
    public bool Secret;
    public bool SeveralLines;

    /// <summary>Played when the text is rejected.</summary>
    public AutoplayAnimation? Shake;

    /// <summary>Shown while the text is rejected.</summary>
    public SceneObject? ErrorMark;

    /// <summary>Sprites that replace the normal one while the field has the focus or its text is rejected.</summary>
    public Sprite? FocusFace, ErrorFace;

    [Setting] public string Text { get => text; set => Change(value ?? "", notify: true); }

    public bool IsFocused => hasFocus;
    internal override bool TakesKeys => IsUsable;

    /// <summary>Raised when the text changes, except by <see cref="SetQuietly"/>.</summary>
    public event Action<string>? Changed;

    /// <summary>
    /// Raised when the field loses the focus, which also happens on Enter and Escape. If the field has one line, Escape restores the old
    /// text first. Not raised if the field is disabled while it has the focus.
    /// </summary>
    public event Action<string>? EditingFinished;

    /// <summary>Raised by the Enter key. Without a handler, the key goes to the nearest <see cref="ILineEnd"/>.</summary>
    public event Action<string>? Submitted;

    public void SetQuietly(string value) => Change(value, notify: false);

    /// <summary>Marks the text as rejected until it is changed or the field is hidden.</summary>
    public void Reject()
    {
        isRejected = true;
        if (Shake != null)
        {
            Shake.Enabled = false;
            Shake.Enabled = true;
        }
        Show();
    }

    public void TakeFocus() => Focus.Set(Obj);

    /// <summary>Takes the focus without selecting the text, so that the next character doesn't replace it.</summary>
    public void ContinueEditing()
    {
        if (hasFocus) return;
        TakeFocus();
        selectionAnchor = caret;
    }

    public void FocusChanged(bool isFocused)
    {
        if (hasFocus == isFocused) return;
        if (isFocused && !IsUsable)
        {
            // Give up the focus. Otherwise the disabled field would still receive text.
            Focus.Set(null);
            return;
        }
        hasFocus = isFocused;
        composition = "";
        if (isFocused)
        {
            originalText = text;
            (selectionAnchor, caret) = (0, text.Length);
            TextInput.InputArea = ScreenRect();
        }
        else
        {
            TextInput.InputArea = null;
            selectionAnchor = caret;
            EditingFinished?.Invoke(text);
        }
        Show();
    }

    public override void PointerPressed(PointerEvent pointer)
    {
        base.PointerPressed(pointer);
        if (IsPressed && hasFocus) selectionAnchor = caret = IndexAt(pointer.Position);
    }

    public void Dragged(PointerEvent pointer)
    {
        if (hasFocus) caret = IndexAt(pointer.Position);
    }

    public void FocusedFrame()
    {
        TextInput.InputArea = ScreenRect();
        wasComposing = composition != "";
        foreach (var input in Input.Events)
            switch (input.Kind)
            {
                case InputKind.Text:
                    composition = "";
                    Write(input.Text);
                    break;
                case InputKind.Composition:
                    // Text that is being composed replaces the selection immediately.
                    if (input.Text != "" && selectionAnchor != caret) Write("");
                    composition = input.Text;
                    Refresh();
                    break;
                case InputKind.KeyDown when composition == "": Press(input.Key); break;
            }
    }

    public void Cancelled()
    {
        if (wasComposing || composition != "") return;
        // Keep the text of a field with several lines, because the player may have written a lot.
        var isDiscarded = text != originalText && !SeveralLines;
        if (isDiscarded) Change(originalText, notify: true);
        Focus.Set(null);
        // If no text was discarded, Escape is meant for the window, so pass it on.
        if (!isDiscarded) Pointers.Notify<ICancel>(Focus.Fallback, h => h.Cancelled());
    }

    void Press(Key key)
    {
        caretShownSince = Time.UnscaledSeconds;
        if (Input.Command) Command(key);
        else Edit(key);
        Refresh();
    }

    /// <summary>Start and end of the selection. Both are the caret's position if nothing is selected.</summary>
    (int From, int To) Selection => (Math.Min(selectionAnchor, caret), Math.Max(selectionAnchor, caret));

    void Command(Key key)
    {
        var (from, to) = Selection;
        switch (key)
        {
            case Key.A: (selectionAnchor, caret) = (0, text.Length); break;
            case Key.C or Key.X when from < to && !Secret:
                TextInput.WriteClipboard(text[from..to]);
                if (key == Key.X) Write("");
                break;
            case Key.V: Write(TextInput.ReadClipboard()); break;
        }
    }

    void Edit(Key key)
    {
        // Without Shift, the arrow keys first move the caret to one end of the selection.
        var isLeaving = selectionAnchor != caret && !Input.Shift;
        switch (key)
        {
            case Key.Backspace:
                if (selectionAnchor == caret) selectionAnchor = Step(caret, -1);
                Write("");
                break;
            case Key.Delete:
                if (selectionAnchor == caret) selectionAnchor = Step(caret, 1);
                Write("");
                break;
            case Key.Left: Go(isLeaving ? Selection.From : Step(caret, -1)); break;
            case Key.Right: Go(isLeaving ? Selection.To : Step(caret, 1)); break;
            case Key.Home: Go(0); break;
            case Key.End: Go(text.Length); break;
            case Key.Tab: Focus.MoveToNext(Input.Shift ? -1 : 1); break;
            case Key.Enter when SeveralLines && !Input.Shift: Write("\n"); break;
            case Key.Enter:
                var hasHandler = Submitted != null;
                Submitted?.Invoke(text);
                if (hasFocus) Focus.Set(null);
                if (!hasHandler) Pointers.Notify<ILineEnd>(Obj, h => h.LineEnded());
                break;
        }

        void Go(int to)
        {
            caret = to;
            if (!Input.Shift) selectionAnchor = to;
        }
    }

    /// <summary>Returns the next caret position in a direction. Combined characters count as one.</summary>
    int Step(int from, int direction)
    {
        if (direction > 0) return from >= text.Length ? from : from + StringInfo.GetNextTextElementLength(text, from);
        var boundaries = StringInfo.ParseCombiningCharacters(text);
        for (var i = boundaries.Length - 1; i >= 0; i--)
            if (boundaries[i] < from) return boundaries[i];
        return 0;
    }

    /// <summary>Inserts text in place of the selection.</summary>
    void Write(string inserted)
    {
        if (!SeveralLines) inserted = inserted.ReplaceLineEndings(" ");
        inserted = new string([.. inserted.Where(c => c == '\n' || !char.IsControl(c))]);
        var (from, to) = Selection;
        var room = Limit > 0 ? Limit - (text.Length - (to - from)) : int.MaxValue;
        inserted = Truncate(inserted, room);
        var newText = text[..from] + inserted + text[to..];
        selectionAnchor = caret = from + inserted.Length;
        caretShownSince = Time.UnscaledSeconds;
        var newCaret = caret;
        Change(newText, notify: true);
        if (text == newText) selectionAnchor = caret = newCaret;
    }

    /// <summary>Cuts off the end of a string, but not in the middle of a surrogate pair.</summary>
    static string Truncate(string value, int length)
    {
        if (value.Length <= length) return value;
        if (length <= 0) return "";
        return value[..(char.IsHighSurrogate(value[length - 1]) ? length - 1 : length)];
    }

    void Change(string newText, bool notify)
    {
        if (Limit > 0) newText = Truncate(newText, Limit);
        if (newText == text) return;
        text = newText;
        isRejected = false;
        selectionAnchor = caret = text.Length;
        Refresh();
        if (notify) Changed?.Invoke(text);
    }

    protected internal override void WhenEnabled()
    {
        base.WhenEnabled();
        Refresh();
    }

    protected internal override void WhenDisabled()
    {
        if (hasFocus)
        {
            // A disabled component isn't notified that it loses the focus, so reset the state here.
            hasFocus = false;
            TextInput.InputArea = null;
            Focus.Set(null);
        }
        isRejected = false;
        base.WhenDisabled();
    }

    protected override void Show()
    {
        base.Show();
        var face = isRejected ? ErrorFace : null;
        if (hasFocus) face ??= FocusFace;
        if (Face != null && face != null) Face.Sprite = face;
        ErrorMark?.Active = isRejected;
        Refresh();
    }

    void Refresh()
    {
        if (Obj == null || Shown == null) return;
        var displayed = text.Insert(Math.Min(caret, text.Length), composition);
        Shown.Rich = false;
        Shown.Content = Secret ? new string('●', displayed.Length) : displayed;
        Hint?.Obj.Active = text == "" && composition == "";
        if (hasFocus && caretElement == null)
        {
            caretElement = new SceneObject("Caret", Shown.Obj).Add<Caret>();
            caretElement.Obj.Area!.Stretch();
            caretElement.Field = this;
            caretElement.Target = false;
        }
    }

    /// <summary>Scrolls text that is longer than its field, so that the caret stays visible.</summary>
    protected internal override void LateFrame()
    {
        base.LateFrame();
        if (SeveralLines || Shown?.Obj.Area is not { } area) return;
        var newOffset = 0f;
        if (hasFocus && text != "")
        {
            var position = CaretPositions()[Math.Min(caret + composition.Length, Shown.Layout.PlainText.Length)];
            var caretX = position.At.X - area.Min.X;
            newOffset = Math.Clamp(scrollOffset, -caretX, MathF.Max(area.Width - 2 - caretX, -caretX));
        }
        if (newOffset == scrollOffset) return;
        area.AnchoredPosition += new Vector2(newOffset - scrollOffset, 0);
        scrollOffset = newOffset;
    }

    int IndexAt(Vector2 screen)
    {
        var point = Shown.Obj.ToLocal(Canvas.ToWorld(screen));
        var positions = CaretPositions();
        var best = 0;
        for (var i = 1; i < positions.Count; i++)
            if (Distance(positions[i]) < Distance(positions[best])) best = i;
        return Math.Min(best, text.Length);

        // Being on the same line counts more than the distance along it.
        float Distance((Vector2 At, float Height) position)
        {
            var isInLine = point.Y >= position.At.Y && point.Y <= position.At.Y + position.Height;
            return MathF.Abs(position.At.X - point.X) + (isInLine ? 0 : 10000 + MathF.Abs(position.At.Y - point.Y));
        }
    }

    List<(Vector2 At, float Height)> CaretPositions() => Shown.CaretPositions();

    Rect ScreenRect()
    {
        // If the field is painted on a camera's texture, its position on the screen isn't
        // known. The input method's list then opens below the window.
        if (Obj.FindInParents<Canvas>()?.Camera.OrNull()?.Target != null) return new(Screen.Size.X / 4, 0, Screen.Size.X / 2, 0);
        var corner = Canvas.ToScreen(Obj.ToWorld(new(Obj.Area!.Min, 0)));
        return new(corner.X, corner.Y, Obj.Area.Width, Obj.Area.Height);
    }

    /// <summary>Paints the caret and the selection.</summary>
    sealed class Caret : Element
    {
        static readonly Colour selectionColour = new(0.17f, 0.62f, 0.96f, 0.35f);

        public InputField Field = null!;

        protected internal override void Paint(Painter painter)
        {
            if (!Field.hasFocus) return;
            var positions = Field.CaretPositions();
            var (from, to) = Field.Selection;
            for (var i = from; i < to && i + 1 < positions.Count; i++)
            {
                var (glyph, next) = (positions[i], positions[i + 1].At);
                if (next.Y == glyph.At.Y)
                    painter.FillRect(new(glyph.At.X, glyph.At.Y, next.X - glyph.At.X, glyph.Height), selectionColour);
            }
            var (at, height) = positions[Math.Min(Field.caret + Field.composition.Length, positions.Count - 1)];
            if ((Time.UnscaledSeconds - Field.caretShownSince) % 1 < 0.55)
                painter.FillRect(new(at.X - 1, at.Y, 2.5f, height), Field.Shown.Colour);
            if (Field.composition != "")
            {
                var start = positions[Math.Min(Field.caret, positions.Count - 1)].At;
                painter.FillRect(new(start.X, start.Y - 1, at.X - start.X, 2), Field.Shown.Colour);
            }
        }
    }
}
