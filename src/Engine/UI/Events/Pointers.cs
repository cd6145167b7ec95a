namespace Engine;

/// <summary>Brings what pointers do to the elements of the interface.</summary>
public static class Pointers
{
    /// <summary>How far a pointer moves, in interface units, before a press becomes a drag.</summary>
    const float DragThreshold = 8;

    static readonly Dictionary<(int Pointer, int Button), PointerEvent> presses = [];

    /// <summary>For each pointer the element under it and all that hold it, the innermost first.</summary>
    static readonly Dictionary<int, List<SceneObject>> hovered = [];
    static bool mouseHasLeft;

    /// <summary>Whether a pointer is over an element, so that what lies in the world behind it is not meant.</summary>
    public static bool IsOverElement(int pointer = 0) => HoveredElement(pointer) != null;

    /// <summary>The element under a pointer.</summary>
    public static SceneObject? HoveredElement(int pointer = 0) => InnermostHovered(pointer).OrNull();

    static SceneObject? InnermostHovered(int pointer) => hovered.TryGetValue(pointer, out var within) ? within[0] : null;

    internal static void Dispatch()
    {
        foreach (var input in Input.Events)
            switch (input.Kind)
            {
                case InputKind.PointerMove: Move(input); break;
                case InputKind.PointerDown: Press(input); break;
                case InputKind.PointerUp: Release(input); break;
                case InputKind.PointerLeave:
                    mouseHasLeft = true;
                    Hover(input.Pointer, null, new() { Pointer = input.Pointer });
                    break;
                case InputKind.Wheel:
                    var scroll = new PointerEvent { Position = Input.PointerPosition, Scroll = input.Position, Hovered = Canvas.Hit(Input.PointerPosition) };
                    Notify<IScroll>(scroll.Hovered, h => h.Scrolled(scroll));
                    break;
            }
        UpdateRestingMouse();
        Focus.Dispatch();
    }

    /// <summary>What came under a resting mouse, or went from under it, is noticed too.</summary>
    static void UpdateRestingMouse()
    {
        if (mouseHasLeft || Input.LastInputWasTouch || presses.Count > 0) return;
        var over = Canvas.Hit(Input.PointerPosition);
        if (over != InnermostHovered(0)) Hover(0, over, new() { Position = Input.PointerPosition });
    }

    internal static void Reset()
    {
        presses.Clear();
        hovered.Clear();
        mouseHasLeft = false;
        Focus.Set(null);
    }

    static void Press(in InputEvent input)
    {
        mouseHasLeft = false;
        var press = new PointerEvent
        {
            Pointer = input.Pointer, Button = input.Button,
            Position = input.Position, PressPosition = input.Position, Hovered = Canvas.Hit(input.Position),
        };
        Hover(input.Pointer, press.Hovered, press);
        Focus.Set(FindHandler<IFocus>(press.Hovered));
        Focus.Previous = null;
        press.Pressed = FindHandler<IPointerDown>(press.Hovered) ?? FindHandler<IPointerClick>(press.Hovered);
        press.Dragged = FindHandler<IDrag>(press.Hovered);
        presses[(input.Pointer, input.Button)] = press;
        Notify<IPointerDown>(press.Hovered, h => h.PointerPressed(press));
        if (press.Dragged != null) On<IPotentialDrag>(press.Dragged, h => h.DragPossible(press));
    }

    static void Move(in InputEvent input)
    {
        mouseHasLeft = false;
        if (presses.Count == 0 || !HasPress(input.Pointer))
        {
            var move = new PointerEvent { Pointer = input.Pointer, Position = input.Position, Hovered = Canvas.Hit(input.Position) };
            Hover(input.Pointer, move.Hovered, move);
            Notify<IPointerMove>(move.Hovered, h => h.PointerMoved(move));
            return;
        }
        foreach (var press in presses.Values.ToArray())
        {
            if (press.Pointer != input.Pointer) continue;
            press.Delta = input.Position - press.Position;
            press.Position = input.Position;
            press.Hovered = Canvas.Hit(input.Position);
            Hover(input.Pointer, press.Hovered, press);
            Notify<IPointerMove>(press.Pressed.OrNull() ?? press.Hovered, h => h.PointerMoved(press));
            if (!press.Dragged.IsAlive()) continue;
            if (!press.IsDragging && (press.Position - press.PressPosition).Length() >= DragThreshold)
            {
                press.IsDragging = true;
                // What was pressed lets go when something else follows the drag, as a list does that holds the button.
                if (press.Pressed != press.Dragged) ReleasePressed(press);
                On<IBeginDrag>(press.Dragged, h => h.DragStarted(press));
            }
            if (press.IsDragging) On<IDrag>(press.Dragged, h => h.Dragged(press));
        }
    }

    static void Release(in InputEvent input)
    {
        if (!presses.Remove((input.Pointer, input.Button), out var press)) return;
        press.Delta = input.Position - press.Position;
        press.Position = input.Position;
        press.Hovered = Canvas.Hit(input.Position);
        var pressed = ReleasePressed(press);
        var clicked = FindHandler<IPointerClick>(press.Hovered);
        if (clicked != null && (clicked == pressed || clicked == FindHandler<IPointerClick>(pressed)))
            On<IPointerClick>(clicked, h => h.PointerClicked(press));
        if (press.IsDragging)
        {
            Notify<IDrop>(press.Hovered, h => h.Dropped(press));
            if (press.Dragged.IsAlive()) On<IEndDrag>(press.Dragged, h => h.DragEnded(press));
        }
        if (input.Pointer > 0) Hover(input.Pointer, null, press);
    }

    /// <summary>Tells the pressed element of the release; it is given if it still stands.</summary>
    static SceneObject? ReleasePressed(PointerEvent press)
    {
        if (press.Pressed.OrNull() is not { } pressed) return null;
        On<IPointerUp>(pressed, h => h.PointerReleased(press));
        press.Pressed = null;
        return pressed.OrNull();
    }

    static bool HasPress(int pointer)
    {
        foreach (var key in presses.Keys)
            if (key.Pointer == pointer) return true;
        return false;
    }

    /// <summary>Tells elements that the pointer has left them or come over them, with all that hold them.</summary>
    static void Hover(int pointer, SceneObject? now, PointerEvent data)
    {
        if (InnermostHovered(pointer) == now) return;
        var before = hovered.GetValueOrDefault(pointer) ?? [];
        var within = new List<SceneObject>();
        for (var o = now; o != null; o = o.Parent) within.Add(o);
        if (now == null) hovered.Remove(pointer);
        else hovered[pointer] = within;
        foreach (var left in before)
            if (left.IsAlive() && !within.Contains(left)) On<IPointerExit>(left, h => h.PointerExited(data));
        foreach (var entered in within)
            if (!before.Contains(entered)) On<IPointerEnter>(entered, h => h.PointerEntered(data));
    }

    /// <summary>The nearest object, from here outwards, with a component in play that hears a kind of event.</summary>
    internal static SceneObject? FindHandler<T>(SceneObject? obj)
    {
        for (; obj != null; obj = obj.Parent)
            foreach (var component in obj.Components)
                if (component is T && component.IsEnabledInTree()) return obj;
        return null;
    }

    internal static void Notify<T>(SceneObject? from, Action<T> tell)
    {
        if (FindHandler<T>(from) is { } obj) On(obj, tell);
    }

    static void On<T>(SceneObject obj, Action<T> tell)
    {
        foreach (var component in obj.Components.ToArray())
        {
            if (component is not T handler || !component.IsEnabledInTree()) continue;
            try { tell(handler); }
            catch (Exception error) { ComponentLifecycle.LogFailure(component, typeof(T).Name, error); }
        }
    }
}
