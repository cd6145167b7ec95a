using System.Numerics;

namespace Engine;

// What a component can hear of pointers and keys. An event goes to the nearest object, from the element outwards, that has a
// component for it, and there to all such components.

public interface IPointerEnter { void PointerEntered(PointerEvent pointer); }
public interface IPointerExit { void PointerExited(PointerEvent pointer); }
public interface IPointerDown { void PointerPressed(PointerEvent pointer); }

/// <summary>Hears of each move over it, and of each that follows a press on it, wherever that leads.</summary>
public interface IPointerMove { void PointerMoved(PointerEvent pointer); }

/// <summary>Hears of the release of what it was pressed with, wherever that happens.</summary>
public interface IPointerUp { void PointerReleased(PointerEvent pointer); }

/// <summary>Hears of a release over the element that was pressed.</summary>
public interface IPointerClick { void PointerClicked(PointerEvent pointer); }

/// <summary>Hears of the press before a drag may begin.</summary>
public interface IPotentialDrag { void DragPossible(PointerEvent pointer); }
public interface IBeginDrag { void DragStarted(PointerEvent pointer); }

/// <summary>An element with this follows drags; what lies behind it doesn't.</summary>
public interface IDrag { void Dragged(PointerEvent pointer); }
public interface IEndDrag { void DragEnded(PointerEvent pointer); }
public interface IDrop { void Dropped(PointerEvent pointer); }
public interface IScroll { void Scrolled(PointerEvent pointer); }

/// <summary>Can have the focus, which decides where keys and text go.</summary>
public interface IFocus { void FocusChanged(bool focused); }

/// <summary>Hears of each frame in which it has the focus.</summary>
public interface IFocusedFrame { void FocusedFrame(); }

/// <summary>Hears that somebody has ended a line by Enter in a field below it, if nobody waits for that line alone.</summary>
public interface ILineEnd { void LineEnded(); }
public interface IMove { void Moved(Vector2 direction); }
public interface ISubmit { void Submitted(); }
public interface ICancel { void Cancelled(); }
