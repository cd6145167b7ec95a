using System.Numerics;

namespace Engine;

/// <summary>The element that keys and text go to.</summary>
public static class Focus
{
    static SceneObject? current, fallback, previous;

    public static SceneObject? Current => current.OrNull();

    /// <summary>Whether a person writes, so that keys mean letters.</summary>
    public static bool IsTyping => Current?.Get<InputField>() != null;

    /// <summary>What lost the focus last, unless something was pressed since: a person who left it by a key would go on there.</summary>
    public static SceneObject? Previous { get => previous.OrNull(); internal set => previous = value; }

    /// <summary>Hears of Enter and Escape when nothing that has the focus wants them.</summary>
    public static SceneObject? Fallback { get => fallback.OrNull(); set => fallback = value; }

    /// <summary>Says whether a person has to wait. As long as he does, Enter presses no more than the pointer can.</summary>
    public static Func<bool> IsBusy { get; set; } = static () => false;

    /// <summary>Gives an object the focus, or takes it away from all.</summary>
    public static void Set(SceneObject? obj)
    {
        if (current == obj) return;
        var before = Current;
        current = obj;
        previous = obj == null ? before : null;
        Pointers.Notify<IFocus>(before, h => h.FocusChanged(false));
        if (current == obj) Pointers.Notify<IFocus>(obj, h => h.FocusChanged(true));
    }

    internal static void Dispatch()
    {
        if (current != null && (!current.IsAlive() || !current.ActiveInTree))
        {
            Set(null);
            return;
        }
        // A field reads its keys by itself, Enter among them. It may let go of the focus by it, and yet that Enter was meant for it.
        var isWriting = IsTyping;
        if (current != null) Pointers.Notify<IFocusedFrame>(current, h => h.FocusedFrame());
        foreach (var input in Input.Events)
        {
            if (input.Kind != InputKind.KeyDown) continue;
            switch (input.Key)
            {
                // A key that is held down repeats itself, which is meant for letters only.
                case Key.Enter when Input.WasPressed(Key.Enter) && !isWriting && !IsBusy():
                    Pointers.Notify<ISubmit>(SubmitTarget ?? Fallback, h => h.Submitted());
                    break;
                case Key.Escape when Input.WasPressed(Key.Escape):
                    Pointers.Notify<ICancel>(Pointers.FindHandler<ICancel>(Current) ?? Fallback, h => h.Cancelled());
                    break;
                // With Alt it is meant for the desktop.
                case Key.Tab when !isWriting && !Input.IsHeld(Key.LeftAlt): Next(Input.Shift ? -1 : 1); break;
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

    /// <summary>What Enter presses: not what a window has covered since it got the focus.</summary>
    static SceneObject? SubmitTarget =>
        Pointers.FindHandler<ISubmit>(Current) is { } obj && obj.Get<Control>()?.IsReachable != false ? obj : null;

    /// <summary>
    /// Gives the focus to the control behind the one that has it, or before it, among those that a click would reach. In a list that has
    /// just opened that is the first.
    /// </summary>
    internal static void Next(int way)
    {
        var controls = Canvas.All.SelectMany(static canvas => canvas.Obj.FindAllInChildren<Control>()).ToList();
        var from = Current ?? Previous;
        var at = from == null ? -1 : controls.FindIndex(control => control.Obj.IsWithin(from));
        // A step follows, which only leads on from a control that has the focus itself.
        if (at < 0 ? way < 0 : controls[at].Obj != from) at -= way;
        for (var i = 0; i < controls.Count; i++)
        {
            at = (at + way + controls.Count) % controls.Count;
            if (!controls[at].TakesKeys || !controls[at].IsReachable) continue;
            Set(controls[at].Obj);
            return;
        }
    }

    /// <summary>
    /// The control in a list that is nearest to the one with the focus in some direction, seen or not yet. Whatever lies aside is farther
    /// away.
    /// </summary>
    internal static SceneObject? FindInDirection(Vector2 direction, SceneObject list)
    {
        var (nearest, least) = ((SceneObject?)null, float.MaxValue);
        foreach (var control in list.FindAllInChildren<Control>())
        {
            var way = Middle(control.Obj) - Middle(Current!);
            var ahead = Vector2.Dot(way, direction);
            var distance = ahead + 3 * (way - ahead * direction).Length();
            if (control.TakesKeys && ahead > 1 && distance < least) (nearest, least) = (control.Obj, distance);
        }
        return nearest;

        static Vector2 Middle(SceneObject obj) => Canvas.ToScreen(obj.ToWorld(new(obj.Area!.Rect.Centre, 0)));
    }
}
