namespace Engine;

/// <summary>Sends pointer events to the elements of the interface.</summary>
public static class Pointers
{
    /// <summary>Distance in interface units that a pointer moves before a press becomes a drag.</summary>
    const float DragThreshold = 8;

    static readonly Dictionary<(int Pointer, int Button), PointerEvent> presses = [];

    /// <summary>For each pointer, the element under it, followed by its ancestors.</summary>
    static readonly Dictionary<int, List<SceneObject>> hoveredChains = [];
    static bool isIgnoringMouse;

    /// <summary>Whether a pointer is over an element, and so isn't meant for the world behind it.</summary>
    public static bool IsOverElement(int pointer = 0) => HoveredElement(pointer) != null;

    /// <summary>Returns the element under a pointer, or null.</summary>
    public static SceneObject? HoveredElement(int pointer = 0) => InnermostHovered(pointer).OrNull();

    static SceneObject? InnermostHovered(int pointer) => hoveredChains.TryGetValue(pointer, out var chain) ? chain[0] : null;

    internal static void Dispatch()
    {
        foreach (var input in Input.Events)
            switch (input.Kind)
            {
                case InputKind.PointerMove: Move(input); break;
                case InputKind.PointerDown: Press(input); break;
                case InputKind.PointerUp: Release(input); break;
                case InputKind.PointerLeave:
                    isIgnoringMouse = true;
                    Hover(input.Pointer, null, new() { Pointer = input.Pointer });
                    break;
                case InputKind.Wheel:
                    var scroll = new PointerEvent
                    {
                        Position = Input.PointerPosition, Scroll = input.Position, Hovered = Canvas.Hit(Input.PointerPosition)
                    };
                    Notify<IScroll>(scroll.Hovered, h => h.Scrolled(scroll));
                    break;
            }
        UpdateRestingMouse();
        Focus.Dispatch();
    }

    /// <summary>Updates the hovered element when elements appear or disappear under a resting mouse.</summary>
    static void UpdateRestingMouse()
    {
        if (isIgnoringMouse || Input.LastInputWasTouch || presses.Count > 0) return;
        var over = Canvas.Hit(Input.PointerPosition);
        if (over != InnermostHovered(0)) Hover(0, over, new() { Position = Input.PointerPosition });
    }

    /// <summary>Ignores the mouse until it moves again, because the player is using keys. Otherwise two buttons would look chosen.</summary>
    internal static void IgnoreRestingMouse()
    {
        isIgnoringMouse = true;
        Hover(0, null, new());
    }

    internal static void Reset()
    {
        presses.Clear();
        hoveredChains.Clear();
        isIgnoringMouse = false;
        Focus.Set(null);
    }

    static void Press(in InputEvent input)
    {
        isIgnoringMouse = false;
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
        if (press.Dragged != null) InvokeHandlers<IPotentialDrag>(press.Dragged, h => h.DragPossible(press));
    }

    static void Move(in InputEvent input)
    {
        isIgnoringMouse = false;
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
                // If another element receives the drag, such as a list with a pressed button in it, the pressed one is released.
                if (press.Pressed != press.Dragged) ReleasePressed(press);
                InvokeHandlers<IBeginDrag>(press.Dragged, h => h.DragStarted(press));
            }
            if (press.IsDragging) InvokeHandlers<IDrag>(press.Dragged, h => h.Dragged(press));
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
            InvokeHandlers<IPointerClick>(clicked, h => h.PointerClicked(press));
        if (press.IsDragging)
        {
            Notify<IDrop>(press.Hovered, h => h.Dropped(press));
            if (press.Dragged.IsAlive()) InvokeHandlers<IEndDrag>(press.Dragged, h => h.DragEnded(press));
        }
        if (input.Pointer > 0) Hover(input.Pointer, null, press);
    }

    /// <summary>Notifies the pressed element of the release. Returns the element if it still exists.</summary>
    static SceneObject? ReleasePressed(PointerEvent press)
    {
        if (press.Pressed.OrNull() is not { } pressed) return null;
        InvokeHandlers<IPointerUp>(pressed, h => h.PointerReleased(press));
        press.Pressed = null;
        return pressed.OrNull();
    }

    static bool HasPress(int pointer)
    {
        foreach (var key in presses.Keys)
            if (key.Pointer == pointer) return true;
        return false;
    }

    /// <summary>Notifies an element and its ancestors that a pointer has entered or left them.</summary>
    static void Hover(int pointer, SceneObject? element, PointerEvent data)
    {
        if (InnermostHovered(pointer) == element) return;
        var previous = hoveredChains.GetValueOrDefault(pointer) ?? [];
        var chain = new List<SceneObject>();
        for (var o = element; o != null; o = o.Parent) chain.Add(o);
        if (element == null) hoveredChains.Remove(pointer);
        else hoveredChains[pointer] = chain;
        foreach (var left in previous)
            if (left.IsAlive() && !chain.Contains(left)) InvokeHandlers<IPointerExit>(left, h => h.PointerExited(data));
        foreach (var entered in chain)
            if (!previous.Contains(entered)) InvokeHandlers<IPointerEnter>(entered, h => h.PointerEntered(data));
    }

    /// <summary>Returns the nearest object, from the given one upwards, that has an enabled component for an event, or null.</summary>
    internal static SceneObject? FindHandler<T>(SceneObject? obj)
    {
        for (; obj != null; obj = obj.Parent)
            foreach (var component in obj.Components)
                if (component is T && component.IsEnabledInTree()) return obj;
        return null;
    }

    internal static void Notify<T>(SceneObject? from, Action<T> callback)
    {
        if (FindHandler<T>(from) is { } obj) InvokeHandlers(obj, callback);
    }

    static void InvokeHandlers<T>(SceneObject obj, Action<T> callback)
    {
        foreach (var component in obj.Components.ToArray())
        {
            if (component is not T handler || !component.IsEnabledInTree()) continue;
            try { callback(handler); }
            catch (Exception error) { ComponentLifecycle.LogFailure(component, typeof(T).Name, error); }
        }
    }
}
