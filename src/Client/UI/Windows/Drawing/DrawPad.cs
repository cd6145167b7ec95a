using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// The paper. The pen is where the mouse is. Nobody draws under his own finger: wherever that is dragged, the pen moves by as much, as on a
/// touch pad.
/// </summary>
public sealed class DrawPad : Component, INeedsArea, IPointerDown, IPointerMove, IPointerUp, IDrag, IEndDrag, IScroll
{
    public RawImage myRawImage;
    public TransparentBG myTransparentBG;
    public DrawGrid myDrawGrid;
    public DrawPen myPen;

    /// <summary>Where the pen is, in dots of the drawing. The mouse may take it off the paper and back in one line.</summary>
    Vector2 penPosition;

    /// <summary>The part that is seen, in dots.</summary>
    Rect visibleArea;

    public DrawImage myDrawImage { get; private set; } = null!;

    /// <summary>A finger has moved the pen and left the paper.</summary>
    public event Action? OnDragEnded;
    public event Action? OnPenMoved;

    /// <summary>Tells when the main button of the mouse is pressed on the paper, and when it is let go.</summary>
    public event Action<bool>? OnMouseButton;

    /// <summary>Gets 1 when the wheel asks for a closer look, else -1.</summary>
    public event Action<int>? OnWheel;

    /// <summary>The dot under the pen.</summary>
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
        var at = Obj.ToLocal(Canvas.ToWorld(pointer.Position));
        PlacePen(visibleArea.Min + (new Vector2(at.X, at.Y) - area.Min) * visibleArea.Size / area.Size);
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

    public void Drag(Vector2 way) => PlacePen(ClampToVisible(penPosition + way * visibleArea.Size / Obj.Area!.Size));

    /// <summary>Shows the part of the drawing round the pen so many times as large. What lies under the mouse stays there.</summary>
    public void Scale(int rate)
    {
        var whole = myDrawImage.Size;
        var size = new Vector2(whole / rate);
        var before = Input.LastInputWasTouch ? new(0.5f) : (penPosition - visibleArea.Min) / visibleArea.Size;
        var low = Vector2.Clamp(penPosition - size * before, Vector2.Zero, new Vector2(whole) - size);
        visibleArea = new(MathF.Floor(low.X), MathF.Floor(low.Y), size.X, size.Y);
        myRawImage.Part = new(visibleArea.X / whole, visibleArea.Y / whole, visibleArea.Width / whole, visibleArea.Height / whole);
        myTransparentBG.Init((int)visibleArea.X, (int)visibleArea.Y, (int)visibleArea.Width, (int)visibleArea.Height);
        myDrawGrid.Init((int)visibleArea.X, (int)visibleArea.Y, (int)visibleArea.Width);
        myDrawImage.Open = visibleArea;
        PlacePen(ClampToVisible(penPosition));
    }

    void PlacePen(Vector2 to)
    {
        penPosition = to;
        var (dot, shown) = (Obj.Area!.Size / visibleArea.Size, ClampToVisible(penPosition));
        var corner = (new Vector2(MathF.Floor(shown.X), MathF.Floor(shown.Y)) - visibleArea.Min) * dot - Obj.Area.Size / 2;
        myPen.Place(corner + dot / 2, dot);
        OnPenMoved?.Invoke();
    }

    Vector2 ClampToVisible(Vector2 point) => Vector2.Clamp(point, visibleArea.Min, visibleArea.Max - new Vector2(0.01f));
}

/// <summary>Shows where the pen is and what it does there.</summary>
public sealed class DrawPen : Component, INeedsArea
{
    /// <summary>Frames the dot under the pen.</summary>
    public SceneObject myDot;
    public Image myPenImage, myDotImage;

    public void Place(Vector2 at, Vector2 dot)
    {
        Obj.Area!.AnchoredPosition = at;
        myDot.Area!.SizeDelta = dot + new Vector2(6);
    }

    /// <summary>A pen without a colour is white.</summary>
    public void SetPenColor(Colour colour) => myPenImage.Colour = myDotImage.Colour = colour.A > 0 ? colour : Colour.White;
}

/// <summary>Squares that stand for clear paper, one for each dot.</summary>
public sealed class TransparentBG : Component
{
    static readonly Colour WHITE = Colour.White, GRAY = Colour.Parse("#ECE8F6");

    public RawImage myRawImage;

    protected override void WhenCreated()
    {
        var squares = new Texture(2, 2, "Paper") { Smooth = false, Repeat = true };
        (squares[0, 0], squares[1, 1], squares[1, 0], squares[0, 1]) = (WHITE, WHITE, GRAY, GRAY);
        myRawImage.Texture = squares;
    }

    public void Init(int x, int y, int gridWidth, int gridHeight) => myRawImage.Part = new(x / 2f, y / 2f, gridWidth / 2f, gridHeight / 2f);
}

/// <summary>Lines between the dots; every eighth is stronger.</summary>
public sealed class DrawGrid : Element
{
    public float myLineSize = 1;
    public Colour myLineColor = Colour.Parse("#2A20502E"), myBorderColor = Colour.Parse("#2A20506E");

    int left, bottom, count = 1;

    public DrawGrid() => Target = false;

    /// <summary>Shows a part of a drawing, from a dot on.</summary>
    public void Init(int x, int y, int count) => (left, bottom, this.count) = (x, y, count);

    protected override void Paint(Painter painter)
    {
        // Whole dots of the screen, so that no line is lost or thicker than the others.
        var (step, line) = (Rect.Width / count, MathF.Max(1, MathF.Round(myLineSize * Screen.Scale)) / Screen.Scale);
        for (var i = 1; i < count; i++)
        {
            painter.FillRect(new(Rect.X + i * step - line / 2, Rect.Y, line, Rect.Height), GetLineColour(left + i));
            painter.FillRect(new(Rect.X, Rect.Y + i * step - line / 2, Rect.Width, line), GetLineColour(bottom + i));
        }
    }

    Colour GetLineColour(int number) => number % 8 == 0 ? myBorderColor : myLineColor;
}
