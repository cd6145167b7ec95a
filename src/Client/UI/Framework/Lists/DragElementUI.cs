using Engine;

namespace Client;

/// <summary>
/// Component that forwards drags to the list around the element. Without it, an element that handles pointer events would keep them, so
/// that the list couldn't be scrolled by dragging its rows.
/// </summary>
public class DragElementUI : Component, INeedsArea, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>Maximum movement during a click, in interface units. It allows for trembling fingers.</summary>
    const float MaxClickDistance = 12;

    ScrollView? myScrollView;

    ScrollView? List => myScrollView ??= Obj.FindInParents<ScrollView>();

    public void DragPossible(PointerEvent pointer) => List?.DragPossible(pointer);

    public void DragStarted(PointerEvent pointer)
    {
        if (Obj.Get<UGUIEventListener>() is { } listener)
            listener.myClickThreshold = MathF.Min(listener.myClickThreshold, MaxClickDistance);
        List?.DragStarted(pointer);
    }

    public void Dragged(PointerEvent pointer) => List?.Dragged(pointer);
    public void DragEnded(PointerEvent pointer) => List?.DragEnded(pointer);
}
