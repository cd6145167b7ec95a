using System.Numerics;

namespace Engine;

/// <summary>The element that receives keys and text.</summary>
public static class Focus
{
    static SceneObject? currentObject, fallbackObject, previousObject;

    public static SceneObject? Current => currentObject.OrNull();

    /// <summary>Whether the player is editing text, so that keys type characters.</summary>
    public static bool IsTyping => Current?.Get<InputField>() != null;

    /// <summary>
    /// The last object that had the focus, if no object has it now. Tab continues from there, unless the player has clicked elsewhere.
    /// </summary>
    public static SceneObject? Previous { get => previousObject.OrNull(); internal set => previousObject = value; }

    /// <summary>Receives Enter and Escape if the object with the focus doesn't handle them.</summary>
    public static SceneObject? Fallback { get => fallbackObject.OrNull(); set => fallbackObject = value; }

    /// <summary>Returns whether the player has to wait. Meanwhile Enter is ignored, just as pointers are blocked.</summary>
    public static Func<bool> IsBusy { get; set; } = static () => false;

    /// <summary>Gives the focus to an object, or to none if it is null.</summary>
    public static void Set(SceneObject? obj)
    {
        if (currentObject == obj) return;
        var oldObject = Current;
        currentObject = obj;
        previousObject = obj == null ? oldObject : null;
        Pointers.Notify<IFocus>(oldObject, h => h.FocusChanged(false));
        if (currentObject == obj) Pointers.Notify<IFocus>(obj, h => h.FocusChanged(true));
    }

    internal static void Dispatch()
    {
        if (currentObject != null && (!currentObject.IsAlive() || !currentObject.ActiveInTree))
        {
            Set(null);
            return;
        }
        // An input field handles its keys itself. Enter may make it lose the focus, but must not activate anything else in the same frame.
        var isWriting = IsTyping;
        if (currentObject != null) Pointers.Notify<IFocusedFrame>(currentObject, h => h.FocusedFrame());
        foreach (var input in Input.Events)
        {
            if (input.Kind != InputKind.KeyDown) continue;
            switch (input.Key)
            {
                // Ignore the repeats of a held key, which are only meant for editing text.
                case Key.Enter when Input.WasPressed(Key.Enter) && !isWriting && !IsBusy():
                    Pointers.Notify<ISubmit>(SubmitTarget ?? Fallback, h => h.Submitted());
                    break;
                case Key.Escape when Input.WasPressed(Key.Escape):
                    Pointers.Notify<ICancel>(Pointers.FindHandler<ICancel>(Current) ?? Fallback, h => h.Cancelled());
                    break;
                // Ignore Alt+Tab, which switches between the desktop's windows.
                case Key.Tab when !isWriting && !Input.IsHeld(Key.LeftAlt): MoveToNext(Input.Shift ? -1 : 1); break;
                case Key.Left: Move(-Vector2.UnitX); break;
                case Key.Right: Move(Vector2.UnitX); break;
                case Key.Up: Move(Vector2.UnitY); break;
                case Key.Down: Move(-Vector2.UnitY); break;
            }
        }

        void Move(Vector2 direction)
        {
            if (!isWriting) Pointers.Notify<IMove>(Current, h => h.Moved(direction));
        }
    }

    /// <summary>The object that Enter activates; null if a window has covered it since it got the focus.</summary>
    static SceneObject? SubmitTarget =>
        Pointers.FindHandler<ISubmit>(Current) is { } obj && obj.Get<Control>()?.IsReachable != false ? obj : null;

    /// <summary>
    /// Moves the focus to the next or previous control that a click would reach. If a list that
    /// has just opened has the focus, moves it to the first control in the list.
    /// </summary>
    internal static void MoveToNext(int direction)
    {
        var controls = Canvas.All.SelectMany(static canvas => canvas.Obj.FindAllInChildren<Control>()).ToList();
        var from = Current ?? Previous;
        var at = from == null ? -1 : controls.FindIndex(control => control.Obj.IsWithin(from));
        // The loop begins with a step, so go back by one first, unless the focus is on a control itself.
        if (at < 0 ? direction < 0 : controls[at].Obj != from) at -= direction;
        for (var i = 0; i < controls.Count; i++)
        {
            at = (at + direction + controls.Count) % controls.Count;
            if (!controls[at].TakesKeys || !controls[at].IsReachable) continue;
            Set(controls[at].Obj);
            Pointers.IgnoreRestingMouse();
            return;
        }
    }

    /// <summary>
    /// Returns the control in a list that is nearest to the focus in a direction, visible or not. Sideways distance counts three times.
    /// </summary>
    internal static SceneObject? FindInDirection(Vector2 direction, SceneObject list)
    {
        var (nearest, shortest) = ((SceneObject?)null, float.MaxValue);
        foreach (var control in list.FindAllInChildren<Control>())
        {
            var offset = Middle(control.Obj) - Middle(Current!);
            var ahead = Vector2.Dot(offset, direction);
            var distance = ahead + 3 * (offset - ahead * direction).Length();
            if (control.TakesKeys && ahead > 1 && distance < shortest) (nearest, shortest) = (control.Obj, distance);
        }
        return nearest;

        static Vector2 Middle(SceneObject obj) => Canvas.ToScreen(obj.ToWorld(new(obj.Area!.Rect.Centre, 0)));
    }
}
