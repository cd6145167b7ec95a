using Engine;

namespace Client;

/// <summary>
/// Passes drags on to the list that holds the element. An element that hears pointers itself would keep them, and a list whose rows are
/// pressed couldn't be moved.
/// </summary>
public class DragElementUI : Component, INeedsArea, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>A finger trembles a little when it clicks; farther than this it moves the list.</summary>
    const float MaxClickDistance = 12;

    ScrollView? myScrollView;

    ScrollView? List => myScrollView ??= Obj.FindInParents<ScrollView>();

    public void DragPossible(PointerEvent pointer) => List?.DragPossible(pointer);

    public void DragStarted(PointerEvent pointer)
    {
        if (Obj.Get<UGUIEventListener>() is { } listener) listener.myClickThreshold = MathF.Min(listener.myClickThreshold, MaxClickDistance);
        List?.DragStarted(pointer);
    }

    public void Dragged(PointerEvent pointer) => List?.Dragged(pointer);
    public void DragEnded(PointerEvent pointer) => List?.DragEnded(pointer);
}

/// <summary>The same within a <see cref="SnapCenterScrollRect"/>, with clicks.</summary>
public sealed class DragSnapCenterElementUI : Component, INeedsArea, IBeginDrag, IDrag, IEndDrag, IPointerClick
{
    SnapCenterScrollRect? myScrollView;

    SnapCenterScrollRect? List => myScrollView ??= Obj.FindInParents<SnapCenterScrollRect>();

    public void DragStarted(PointerEvent pointer) => List?.DragStarted(pointer);
    public void Dragged(PointerEvent pointer) => List?.Dragged(pointer);
    public void DragEnded(PointerEvent pointer) => List?.DragEnded(pointer);
    public void PointerClicked(PointerEvent pointer) => List?.PointerClicked(pointer);
}
