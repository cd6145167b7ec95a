using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// The area to draw on. The pen follows the mouse. A finger would cover what it draws, so it can be dragged anywhere and moves the pen by
/// the same distance, as on a touchpad.
/// </summary>
public sealed class DrawPad : Component, INeedsArea, IPointerDown, IPointerMove, IPointerUp, IDrag, IEndDrag, IScroll
{
    public RawImage myRawImage;
    public TransparentBG myTransparentBG;
    public DrawGrid myDrawGrid;
    public DrawPen myPen;

    /// <summary>The pen's position in pixels of the drawing. During a stroke, the mouse may take it outside the drawing.</summary>
    Vector2 penPosition;

    /// <summary>The visible part of the drawing, in pixels.</summary>
    Rect visibleArea;

    public DrawImage myDrawImage { get; private set; } = null!;

    /// <summary>Raised when a finger that has moved the pen is lifted.</summary>
    public event Action? OnDragEnded;
    public event Action? OnPenMoved;

    /// <summary>Raised with true when the main mouse button is pressed on the drawing, and with false when it is released.</summary>
    public event Action<bool>? OnMouseButton;

    /// <summary>Raised with 1 to zoom in and with -1 to zoom out.</summary>
    public event Action<int>? OnWheel;

    /// <summary>The pixel under the pen.</summary>
    public (int X, int Y) PenPos => ((int)MathF.Floor(penPosition.X), (int)MathF.Floor(penPosition.Y));

    public void Init(DrawImage image)
    {
        myDrawImage = image;
        myRawImage.Texture = image.Texture;
        penPosition = new(image.Size / 2f);
        visibleArea = new(0, 0, image.Size, image.Size);
        Scale(1);
    }

    public void PointerPressed(PointerEvent pointer)
    {
        PointerMoved(pointer);
        if (pointer is { Pointer: 0, Button: 0 }) OnMouseButton?.Invoke(true);
    }

    public void PointerMoved(PointerEvent pointer)
    {
        if (pointer.Pointer > 0) return;
        var area = Obj.Area!.Rect;
        var local = Obj.ToLocal(Canvas.ToWorld(pointer.Position));
        PlacePen(visibleArea.Min + (new Vector2(local.X, local.Y) - area.Min) * visibleArea.Size / area.Size);
    }

    public void PointerReleased(PointerEvent pointer)
    {
        if (pointer is not { Pointer: 0, Button: 0 }) return;
        OnMouseButton?.Invoke(false);
        PlacePen(ClampToVisible(penPosition));
    }

    public void Dragged(PointerEvent pointer)
    {
        if (pointer.Pointer > 0) Drag(pointer.Delta);
    }

    public void DragEnded(PointerEvent pointer)
    {
        if (pointer.Pointer > 0) OnDragEnded?.Invoke();
    }

    public void Scrolled(PointerEvent pointer)
    {
        if (pointer.Scroll.Y != 0) OnWheel?.Invoke(MathF.Sign(pointer.Scroll.Y));
    }

    public void Drag(Vector2 offset) => PlacePen(ClampToVisible(penPosition + offset * visibleArea.Size / Obj.Area!.Size));

    /// <summary>Enlarges the part of the drawing around the pen. The pixel under the mouse stays where it is.</summary>
    public void Scale(int factor)
    {
        var size = myDrawImage.Size;
        var visibleSize = new Vector2(size / factor);
        var anchor = Input.LastInputWasTouch ? new(0.5f) : (penPosition - visibleArea.Min) / visibleArea.Size;
        var min = Vector2.Clamp(penPosition - visibleSize * anchor, Vector2.Zero, new Vector2(size) - visibleSize);
        visibleArea = new(MathF.Floor(min.X), MathF.Floor(min.Y), visibleSize.X, visibleSize.Y);
        myRawImage.Part = new(visibleArea.X / size, visibleArea.Y / size, visibleArea.Width / size, visibleArea.Height / size);
        myTransparentBG.Init((int)visibleArea.X, (int)visibleArea.Y, (int)visibleArea.Width, (int)visibleArea.Height);
        myDrawGrid.Init((int)visibleArea.X, (int)visibleArea.Y, (int)visibleArea.Width);
        myDrawImage.EditableArea = visibleArea;
        PlacePen(ClampToVisible(penPosition));
    }

    void PlacePen(Vector2 position)
    {
        penPosition = position;
        var (pixelSize, visible) = (Obj.Area!.Size / visibleArea.Size, ClampToVisible(penPosition));
        var corner = (new Vector2(MathF.Floor(visible.X), MathF.Floor(visible.Y)) - visibleArea.Min) * pixelSize - Obj.Area.Size / 2;
        myPen.Place(corner + pixelSize / 2, pixelSize);
        OnPenMoved?.Invoke();
    }

    Vector2 ClampToVisible(Vector2 point) => Vector2.Clamp(point, visibleArea.Min, visibleArea.Max - new Vector2(0.01f));
}
