/*
 * Hands pointer events from a row to the list found among its parents, so that dragging or
 * clicking the row acts on the list.
 */
using Engine;

namespace Client;

/// <summary>Component that forwards drags and clicks to the <see cref="SnapCenterScrollRect"/> around the element.</summary>
public sealed class DragSnapCenterElementUI : Component, INeedsArea, IBeginDrag, IDrag, IEndDrag, IPointerClick
{
    SnapCenterScrollRect? myScrollView;

    /// <summary>
    /// Searches until a list is found, then keeps it; without one, events are dropped.
    /// </summary>
    SnapCenterScrollRect? List => myScrollView ??= Obj.FindInParents<SnapCenterScrollRect>();

    public void DragStarted(PointerEvent pointer) => List?.DragStarted(pointer);
    public void Dragged(PointerEvent pointer) => List?.Dragged(pointer);
    public void DragEnded(PointerEvent pointer) => List?.DragEnded(pointer);
    public void PointerClicked(PointerEvent pointer) => List?.PointerClicked(pointer);
}
