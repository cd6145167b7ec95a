using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Lets code follow what pointers do to any element. It decides itself what a click is: a release while the pointer is over the element
/// and has been dragged no farther than a threshold since the press. Drags that begin on the element don't reach what holds it.
/// </summary>
public class UGUIEventListener : Component, INeedsArea,
    IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IBeginDrag, IDrag, IEndDrag, IFocus, IFocusedFrame
{
    public delegate void VoidDelegate(SceneObject go);
    public delegate void BoolDelegate(SceneObject go, bool state, PointerEvent eventData);
    public delegate void VectorDelegate(SceneObject go, PointerEvent eventData);

    /// <summary>How far the pointer may be from where the drag began for a release to count as a click.</summary>
    public float myClickThreshold = 100;

    Vector2 myDragDelta;
    bool myIn;

    public event VoidDelegate? onClick, onDown, onEnter, onExit, onUp, onSelect, onDeselect;

    /// <summary>Raised in each frame in which the element has the focus.</summary>
    public event VoidDelegate? onUpdateSelect;

    /// <summary>Raised with true by a press and with false by its release, wherever that happens.</summary>
    public event BoolDelegate? onPress;

    public event VectorDelegate? onDrag, onBeginDrag, onEndDrag;

    /// <summary>Follows <see cref="onClick"/> and tells where the click was.</summary>
    public event VectorDelegate? onClickExt;

    /// <summary>The listener of an object, added if it has none.</summary>
    public static UGUIEventListener Get(SceneObject go) => go.Get<UGUIEventListener>() ?? go.Add<UGUIEventListener>();

    public virtual void PointerPressed(PointerEvent pointer)
    {
        (myDragDelta, myIn) = (Vector2.Zero, true);
        onDown?.Invoke(Obj);
        onPress?.Invoke(Obj, true, pointer);
    }

    public virtual void PointerEntered(PointerEvent pointer)
    {
        myIn = true;
        onEnter?.Invoke(Obj);
    }

    public virtual void PointerExited(PointerEvent pointer)
    {
        myIn = false;
        onExit?.Invoke(Obj);
    }

    public virtual void PointerReleased(PointerEvent pointer)
    {
        onUp?.Invoke(Obj);
        onPress?.Invoke(Obj, false, pointer);
        if (!myIn) return;
        myIn = false;
        if (myDragDelta.Length() > myClickThreshold) return;
        onClick?.Invoke(Obj);
        onClickExt?.Invoke(Obj, pointer);
    }

    public virtual void DragStarted(PointerEvent pointer) => onBeginDrag?.Invoke(Obj, pointer);

    public virtual void Dragged(PointerEvent pointer)
    {
        onDrag?.Invoke(Obj, pointer);
        myDragDelta += pointer.Delta;
    }

    public virtual void DragEnded(PointerEvent pointer) => onEndDrag?.Invoke(Obj, pointer);

    public virtual void FocusChanged(bool focused) => (focused ? onSelect : onDeselect)?.Invoke(Obj);

    public virtual void FocusedFrame() => onUpdateSelect?.Invoke(Obj);
}
