using System.Numerics;

namespace Engine;

// Interfaces for components that handle pointers and keys. An event goes to all matching
// components of one object: the element or its nearest ancestor that has any.

public interface IPointerEnter { void PointerEntered(PointerEvent pointer); }
public interface IPointerExit { void PointerExited(PointerEvent pointer); }
public interface IPointerDown { void PointerPressed(PointerEvent pointer); }

/// <summary>Receives each movement over the element and, after a press on it, all movements until the release.</summary>
public interface IPointerMove { void PointerMoved(PointerEvent pointer); }

/// <summary>Receives the release after a press on the element, wherever it happens.</summary>
public interface IPointerUp { void PointerReleased(PointerEvent pointer); }

/// <summary>Receives a release over the element that was pressed.</summary>
public interface IPointerClick { void PointerClicked(PointerEvent pointer); }

/// <summary>Receives the press that may start a drag.</summary>
public interface IPotentialDrag { void DragPossible(PointerEvent pointer); }
public interface IBeginDrag { void DragStarted(PointerEvent pointer); }

/// <summary>Receives drags that start on the element. Its ancestors then don't receive them.</summary>
public interface IDrag { void Dragged(PointerEvent pointer); }
public interface IEndDrag { void DragEnded(PointerEvent pointer); }
public interface IDrop { void Dropped(PointerEvent pointer); }
public interface IScroll { void Scrolled(PointerEvent pointer); }

/// <summary>Gets the focus when it is pressed, and is notified when it gains or loses it.</summary>
public interface IFocus { void FocusChanged(bool focused); }

/// <summary>Called in each frame in which the element has the focus.</summary>
public interface IFocusedFrame { void FocusedFrame(); }

/// <summary>Receives Enter from an input field on or below its object, unless <see cref="InputField.Submitted"/> has a handler.</summary>
public interface ILineEnd { void LineEnded(); }
public interface IMove { void Moved(Vector2 direction); }
public interface ISubmit { void Submitted(); }
public interface ICancel { void Cancelled(); }
