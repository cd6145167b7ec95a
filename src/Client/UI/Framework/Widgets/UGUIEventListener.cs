using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Pointer and focus events of any element. A click is a release over the element, unless the pointer was dragged farther than
/// <see cref="myClickThreshold"/> since the press. Drags that start on the element don't reach the objects that contain it.
/// </summary>
public class UGUIEventListener : Component, INeedsArea,
    IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick, IBeginDrag, IDrag, IEndDrag, IFocus, IFocusedFrame
{
    public delegate void VoidDelegate(SceneObject go);
    public delegate void BoolDelegate(SceneObject go, bool state, PointerEvent eventData);
    public delegate void VectorDelegate(SceneObject go, PointerEvent eventData);

    /// <summary>Maximum distance from the start of a drag, in interface units, at which a release still counts as a click.</summary>
    public float myClickThreshold = 100;

    Vector2 myDragDelta;
    bool myIn;

    public event VoidDelegate? onClick, onDown, onEnter, onExit, onUp, onSelect, onDeselect;

    /// <summary>Raised in each frame while the element has the focus.</summary>
    public event VoidDelegate? onUpdateSelect;

    /// <summary>Raised with true for a press and with false for its release, even if the release is outside the element.</summary>
    public event BoolDelegate? onPress;

    public event VectorDelegate? onDrag, onBeginDrag, onEndDrag;

    /// <summary>Raised after <see cref="onClick"/>, with the pointer event.</summary>
    public event VectorDelegate? onClickExt;

    /// <summary>Returns the listener of an object, and adds one if there is none.</summary>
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

    /// <summary>Does nothing, because the release decides, but keeps a button that contains the element from being clicked as well.</summary>
    public virtual void PointerClicked(PointerEvent pointer) { }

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
