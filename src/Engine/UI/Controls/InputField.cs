using System.Globalization;
using System.Numerics;
using Base;

namespace Engine;

/// <summary>A line, or several, that a person can write.</summary>
public class InputField : Control, IFocus, IFocusedFrame, IDrag, ICancel
{
    string text = "", textBefore = "";
    string composition = "";
    int caret, selectionAnchor;
    double caretShownSince;
    bool focused, refused;
    float scrollOffset;
    Caret? caretElement;

    /// <summary>Shows what is written.</summary>
    public Text Shown;

    /// <summary>Is shown while nothing is written.</summary>
    public Text? Hint;

    /// <summary>The most letters; 0 for any number.</summary>
    public int Limit;

    /// <summary>Shows dots in place of letters.</summary>
    public bool Secret;
    public bool SeveralLines;

    /// <summary>Played when the text is refused.</summary>
    public AutoplayAnimation? Shake;

    /// <summary>Shown while the text is refused.</summary>
    public SceneObject? ErrorMark;

    /// <summary>The picture while the field is written to, and after it was refused.</summary>
    public Sprite? FocusFace, ErrorFace;

    [Setting] public string Text { get => text; set => Change(value ?? "", tell: true); }

    public bool IsFocused => focused;
    internal override bool TakesKeys => IsUsable;

    /// <summary>Raised with each change of the text.</summary>
    public event Action<string>? Changed;

    /// <summary>
    /// Raised when the writer is done: by the enter key or by leaving the field. The escape key brings back the old text first.
    /// </summary>
    public event Action<string>? EditingFinished;

    /// <summary>Raised by the enter key. If nobody listens, the key means what the field lies in.</summary>
    public event Action<string>? Submitted;

    public void SetQuietly(string value) => Change(value, tell: false);

    /// <summary>Marks the text as refused until it is changed.</summary>
    public void Refuse()
    {
        refused = true;
        if (Shake != null)
        {
            Shake.Enabled = false;
            Shake.Enabled = true;
        }
        Show();
    }

    public void TakeFocus() => Focus.Set(Obj);

    public void FocusChanged(bool now)
    {
        if (focused == now) return;
        if (now && !IsUsable)
        {
            // Else letters would still come here.
            Focus.Set(null);
            return;
        }
        focused = now;
        composition = "";
        if (now)
        {
            textBefore = text;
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
        if (IsPressed && focused) selectionAnchor = caret = IndexAt(pointer.Position);
    }

    public void Dragged(PointerEvent pointer)
    {
        if (focused) caret = IndexAt(pointer.Position);
    }

    public void FocusedFrame()
    {
        TextInput.InputArea = ScreenRect();
        foreach (var input in Input.Events)
            switch (input.Kind)
            {
                case InputKind.Text:
                    composition = "";
                    Write(input.Text);
                    break;
                case InputKind.Composition:
                    // Letters in the making take the place of the chosen ones at once.
                    if (input.Text != "" && selectionAnchor != caret) Write("");
                    composition = input.Text;
                    Refresh();
                    break;
                case InputKind.KeyDown when composition == "": Press(input.Key); break;
            }
    }

    public void Cancelled()
    {
        if (composition != "") return;
        var isWritten = text != textBefore;
        Change(textBefore, tell: true);
        Focus.Set(null);
        // Whoever has written nothing means the window.
        if (!isWritten) Pointers.Notify<ICancel>(Focus.Fallback, h => h.Cancelled());
    }

    void Press(Key key)
    {
        caretShownSince = Time.UnscaledSeconds;
        if (Input.Command) Command(key);
        else Edit(key);
        Refresh();
    }

    /// <summary>From the first of the chosen letters to behind the last; both are the caret's place when none is chosen.</summary>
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
        // Without the shift key the caret first goes to the end of what is chosen.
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
            case Key.Tab: Focus.Next(Input.Shift ? -1 : 1); break;
            case Key.Enter when SeveralLines && !Input.Shift: Write("\n"); break;
            case Key.Enter:
                var isAwaited = Submitted != null;
                Submitted?.Invoke(text);
                if (focused) Focus.Set(null);
                if (!isAwaited) Pointers.Notify<ILineEnd>(Obj, h => h.LineEnded());
                break;
        }

        void Go(int to)
        {
            caret = to;
            if (!Input.Shift) selectionAnchor = to;
        }
    }

    /// <summary>The next place between two letters as a person sees them.</summary>
    int Step(int from, int way)
    {
        if (way > 0) return from >= text.Length ? from : from + StringInfo.GetNextTextElementLength(text, from);
        var places = StringInfo.ParseCombiningCharacters(text);
        for (var i = places.Length - 1; i >= 0; i--)
            if (places[i] < from) return places[i];
        return 0;
    }

    /// <summary>Puts letters in place of the chosen ones.</summary>
    void Write(string letters)
    {
        if (!SeveralLines) letters = letters.ReplaceLineEndings(" ");
        letters = new string([.. letters.Where(c => c == '\n' || !char.IsControl(c))]);
        var (from, to) = Selection;
        var room = Limit > 0 ? Limit - (text.Length - (to - from)) : int.MaxValue;
        letters = Truncate(letters, room);
        var changed = text[..from] + letters + text[to..];
        selectionAnchor = caret = from + letters.Length;
        caretShownSince = Time.UnscaledSeconds;
        var place = caret;
        Change(changed, tell: true);
        if (text == changed) selectionAnchor = caret = place;
    }

    /// <summary>The beginning of a text, without half a letter at its end.</summary>
    static string Truncate(string letters, int length)
    {
        if (letters.Length <= length) return letters;
        if (length <= 0) return "";
        return letters[..(char.IsHighSurrogate(letters[length - 1]) ? length - 1 : length)];
    }

    void Change(string to, bool tell)
    {
        if (Limit > 0) to = Truncate(to, Limit);
        if (to == text) return;
        text = to;
        refused = false;
        selectionAnchor = caret = text.Length;
        Refresh();
        if (tell) Changed?.Invoke(text);
    }

    protected internal override void WhenEnabled()
    {
        base.WhenEnabled();
        Refresh();
    }

    protected internal override void WhenDisabled()
    {
        if (focused)
        {
            // Who is out of play isn't told that the focus has gone.
            focused = false;
            TextInput.InputArea = null;
            Focus.Set(null);
        }
        base.WhenDisabled();
    }

    protected override void Show()
    {
        base.Show();
        var face = refused ? ErrorFace : null;
        if (focused) face ??= FocusFace;
        if (Face != null && face != null) Face.Sprite = face;
        ErrorMark?.Active = refused;
        Refresh();
    }

    void Refresh()
    {
        if (Obj == null || Shown == null) return;
        var letters = text.Insert(Math.Min(caret, text.Length), composition);
        Shown.Rich = false;
        Shown.Content = Secret ? new string('●', letters.Length) : letters;
        Hint?.Obj.Active = text == "" && composition == "";
        if (focused && caretElement == null)
        {
            caretElement = new SceneObject("Caret", Shown.Obj).Add<Caret>();
            caretElement.Obj.Area!.Stretch();
            caretElement.Field = this;
            caretElement.Target = false;
        }
    }

    /// <summary>A line that is longer than its field moves so that the caret is seen.</summary>
    protected internal override void LateFrame()
    {
        base.LateFrame();
        if (SeveralLines || Shown?.Obj.Area is not { } area) return;
        var wanted = 0f;
        if (focused && text != "")
        {
            var place = CaretPositions()[Math.Min(caret + composition.Length, Shown.Layout.PlainText.Length)];
            var caretAt = place.At.X - area.Min.X;
            wanted = Math.Clamp(scrollOffset, -caretAt, MathF.Max(area.Width - 2 - caretAt, -caretAt));
        }
        if (wanted == scrollOffset) return;
        area.AnchoredPosition += new Vector2(wanted - scrollOffset, 0);
        scrollOffset = wanted;
    }

    int IndexAt(Vector2 screen)
    {
        var point = Shown.Obj.ToLocal(Canvas.ToWorld(screen));
        var places = CaretPositions();
        var best = 0;
        for (var i = 1; i < places.Count; i++)
            if (Distance(places[i]) < Distance(places[best])) best = i;
        return Math.Min(best, text.Length);

        // The line counts more than the place in it.
        float Distance((Vector2 At, float Height) place)
        {
            var isInLine = point.Y >= place.At.Y && point.Y <= place.At.Y + place.Height;
            return MathF.Abs(place.At.X - point.X) + (isInLine ? 0 : 10000 + MathF.Abs(place.At.Y - point.Y));
        }
    }

    /// <summary>Where a caret stands before each letter and after the last, from its foot.</summary>
    List<(Vector2 At, float Height)> CaretPositions() => Shown.CaretPositions();

    Rect ScreenRect()
    {
        // Where a picture hangs in the world, nobody here knows: the list of letters then opens below the window and hides nothing.
        if (Obj.FindInParents<Canvas>()?.Camera.OrNull()?.Target != null) return new(Screen.Size.X / 4, 0, Screen.Size.X / 2, 0);
        var corner = Canvas.ToScreen(Obj.ToWorld(new(Obj.Area!.Min, 0)));
        return new(corner.X, corner.Y, Obj.Area.Width, Obj.Area.Height);
    }

    /// <summary>Paints the caret and what is chosen.</summary>
    sealed class Caret : Element
    {
        static readonly Colour selectionColour = new(0.17f, 0.62f, 0.96f, 0.35f);

        public InputField Field = null!;

        protected internal override void Paint(Painter painter)
        {
            if (!Field.focused) return;
            var places = Field.CaretPositions();
            var (from, to) = Field.Selection;
            for (var i = from; i < to && i + 1 < places.Count; i++)
            {
                var (letter, next) = (places[i], places[i + 1].At);
                if (next.Y == letter.At.Y) painter.FillRect(new(letter.At.X, letter.At.Y, next.X - letter.At.X, letter.Height), selectionColour);
            }
            var (at, height) = places[Math.Min(Field.caret + Field.composition.Length, places.Count - 1)];
            if ((Time.UnscaledSeconds - Field.caretShownSince) % 1 < 0.55)
                painter.FillRect(new(at.X - 1, at.Y, 2.5f, height), Field.Shown.Colour);
            if (Field.composition != "")
            {
                var start = places[Math.Min(Field.caret, places.Count - 1)].At;
                painter.FillRect(new(start.X, start.Y - 1, at.X - start.X, 2), Field.Shown.Colour);
            }
        }
    }
}
