using System.Numerics;

namespace Engine;

/// <summary>Brings what pointers do to the elements of the interface.</summary>
public static class Pointers
{
    /// <summary>How far a pointer moves, in interface units, before a press becomes a drag.</summary>
    const float DragThreshold = 8;

    static readonly Dictionary<(int Pointer, int Button), PointerEvent> presses = [];
    static readonly Dictionary<int, SceneObject> hovered = [];

    /// <summary>Whether a pointer is over an element, so that what lies in the world behind it is not meant.</summary>
    public static bool IsOverElement(int pointer = 0) => hovered.GetValueOrDefault(pointer).IsAlive();

    /// <summary>The element under a pointer.</summary>
    public static SceneObject? Over(int pointer = 0) => hovered.GetValueOrDefault(pointer).OrNone();

    internal static void Dispatch()
    {
        foreach (var input in Input.Events)
            switch (input.Kind)
            {
                case InputKind.PointerMove: Move(input); break;
                case InputKind.PointerDown: Press(input); break;
                case InputKind.PointerUp: Release(input); break;
                case InputKind.PointerLeave: Hover(input.Pointer, null, new() { Pointer = input.Pointer }); break;
                case InputKind.Wheel:
                    var scroll = new PointerEvent { Position = Input.Pointer, Scroll = input.Position, Over = Canvas.Hit(Input.Pointer) };
                    Tell<IScroll>(scroll.Over, h => h.Scrolled(scroll));
                    break;
            }
        // What came under a resting mouse, or went from under it, is noticed too.
        if (!Input.UsedTouch && presses.Count == 0 && Canvas.Hit(Input.Pointer) is var over && over != Over()) Hover(0, over, new() { Position = Input.Pointer });
        Focus.Dispatch();
    }

    internal static void Reset()
    {
        presses.Clear();
        hovered.Clear();
        Focus.Set(null);
    }

    static void Press(in InputEvent input)
    {
        var press = new PointerEvent
        {
            Pointer = input.Pointer, Button = input.Button, Position = input.Position, PressPosition = input.Position, Over = Canvas.Hit(input.Position),
        };
        Hover(input.Pointer, press.Over, press);
        Focus.Set(Nearest<IFocus>(press.Over));
        press.Pressed = Nearest<IPointerDown>(press.Over) ?? Nearest<IPointerClick>(press.Over);
        press.Dragged = Nearest<IDrag>(press.Over);
        presses[(input.Pointer, input.Button)] = press;
        Tell<IPointerDown>(press.Over, h => h.PointerPressed(press));
        Tell<IPotentialDrag>(press.Dragged, h => h.DragPossible(press));
    }

    static void Move(in InputEvent input)
    {
        if (presses.Count == 0 || !HasPress(input.Pointer))
        {
            Hover(input.Pointer, Canvas.Hit(input.Position), new() { Pointer = input.Pointer, Position = input.Position });
            return;
        }
        foreach (var press in presses.Values.ToArray())
        {
            if (press.Pointer != input.Pointer) continue;
            press.Delta = input.Position - press.Position;
            press.Position = input.Position;
            press.Over = Canvas.Hit(input.Position);
            Hover(input.Pointer, press.Over, press);
            if (!press.Dragged.IsAlive()) continue;
            if (!press.IsDragging && (press.Position - press.PressPosition).Length() >= DragThreshold)
            {
                press.IsDragging = true;
                Tell<IBeginDrag>(press.Dragged, h => h.DragBegun(press));
            }
            if (press.IsDragging) Tell<IDrag>(press.Dragged, h => h.Dragged(press));
        }
    }

    static void Release(in InputEvent input)
    {
        if (!presses.Remove((input.Pointer, input.Button), out var press)) return;
        press.Delta = input.Position - press.Position;
        press.Position = input.Position;
        press.Over = Canvas.Hit(input.Position);
        if (press.Pressed.IsAlive()) Tell<IPointerUp>(press.Pressed, h => h.PointerReleased(press));
        // A press that became the drag of something else, as of a list that holds the button, is no click.
        var clicked = Nearest<IPointerClick>(press.Over);
        if (clicked != null && press.Pressed.IsAlive() && (clicked == press.Pressed || clicked == Nearest<IPointerClick>(press.Pressed))
            && (!press.IsDragging || press.Dragged == clicked))
            Tell<IPointerClick>(clicked, h => h.PointerClicked(press));
        if (press.IsDragging)
        {
            Tell<IDrop>(press.Over, h => h.Dropped(press));
            Tell<IEndDrag>(press.Dragged, h => h.DragEnded(press));
        }
        if (input.Pointer > 0) Hover(input.Pointer, null, press);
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
        var before = hovered.GetValueOrDefault(pointer).OrNone();
        if (before == now) return;
        if (now == null) hovered.Remove(pointer);
        else hovered[pointer] = now;
        for (var left = before; left != null; left = left.Parent)
            if (!Holds(left, now)) On<IPointerExit>(left, h => h.PointerLeft(data));
        for (var entered = now; entered != null; entered = entered.Parent)
            if (!Holds(entered, before)) On<IPointerEnter>(entered, h => h.PointerEntered(data));

        static bool Holds(SceneObject outer, SceneObject? inner)
        {
            for (; inner != null; inner = inner.Parent)
                if (inner == outer) return true;
            return false;
        }
    }

    /// <summary>The nearest object, from here outwards, with a component in play that hears a kind of event.</summary>
    internal static SceneObject? Nearest<T>(SceneObject? obj)
    {
        for (; obj != null; obj = obj.Parent)
            foreach (var component in obj.Components)
                if (component is T && component.IsInPlay()) return obj;
        return null;
    }

    internal static void Tell<T>(SceneObject? from, Action<T> tell)
    {
        if (Nearest<T>(from) is { } obj) On(obj, tell);
    }

    static void On<T>(SceneObject obj, Action<T> tell)
    {
        foreach (var component in obj.Components.ToArray())
        {
            if (component is not T handler || !component.IsInPlay()) continue;
            try { tell(handler); }
            catch (Exception error) { Life.Report(component, typeof(T).Name, error); }
        }
    }
}
