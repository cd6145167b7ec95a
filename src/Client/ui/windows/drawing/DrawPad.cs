using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// The paper. Nobody draws under his own finger: wherever it is dragged, the pen moves by as much, as on a touch pad.
/// </summary>
public sealed class DrawPad : Component, INeedsArea, IDrag, IEndDrag
{
    public RawImage myRawImage;
    public TransparentBG myTransparentBG;
    public DrawGrid myDrawGrid;
    public DrawPen myPen;

    /// <summary>Where the pen is, in dots of the drawing.</summary>
    Vector2 pen;

    /// <summary>The part that is seen, in dots.</summary>
    Rect seen;

    public DrawImage Image { get; private set; } = null!;

    public event Action? OnDragEnded;

    /// <summary>The dot under the pen.</summary>
    public (int X, int Y) PenPos => ((int)Math.Clamp(pen.X, 0, Image.Size - 1), (int)Math.Clamp(pen.Y, 0, Image.Size - 1));

    public void Init(DrawImage image)
    {
        Image = image;
        myRawImage.Texture = image.Texture;
        pen = new(image.Size / 2f);
        Scale(1);
    }

    public void Dragged(PointerEvent pointer) => Drag(pointer.Delta);
    public void DragEnded(PointerEvent pointer) => OnDragEnded?.Invoke();

    public void Drag(Vector2 way)
    {
        pen = Vector2.Clamp(pen + way * seen.Size / Obj.Area!.Size, seen.Min, seen.Min + seen.Size - new Vector2(0.01f));
        PlacePen();
    }

    /// <summary>Shows the part of the drawing round the pen so many times as large.</summary>
    public void Scale(int rate)
    {
        var size = new Vector2(Image.Size / rate);
        var low = Vector2.Clamp(new Vector2(PenPos.X, PenPos.Y) - size / 2, Vector2.Zero, new Vector2(Image.Size) - size);
        seen = new(MathF.Floor(low.X), MathF.Floor(low.Y), size.X, size.Y);
        myRawImage.Part = new(seen.X / Image.Size, seen.Y / Image.Size, seen.Width / Image.Size, seen.Height / Image.Size);
        myTransparentBG.Init((int)seen.X, (int)seen.Y, (int)seen.Width, (int)seen.Height);
        myDrawGrid.Init((int)seen.X, (int)seen.Y, (int)seen.Width);
        PlacePen();
    }

    void PlacePen()
    {
        var dot = Obj.Area!.Size / seen.Size;
        var corner = (new Vector2(PenPos.X, PenPos.Y) - seen.Min) * dot - Obj.Area.Size / 2;
        myPen.Place(corner + dot / 2, dot);
    }
}

/// <summary>Shows where the pen is and what it does there.</summary>
public sealed class DrawPen : Component, INeedsArea
{
    /// <summary>Frames the dot under the pen.</summary>
    public SceneObject myDot;
    public Image myPenImage, myDotImage;
    public SceneObject myEraserObj;

    public void Place(Vector2 at, Vector2 dot)
    {
        Obj.Area!.AnchoredPosition = at;
        myDot.Area!.SizeDelta = dot + new Vector2(6);
    }

    /// <summary>A pen without a colour is white.</summary>
    public void SetPenColor(Colour colour) => myPenImage.Colour = myDotImage.Colour = colour.A > 0 ? colour : Colour.White;

    public void Change2Eraser(bool erases) => (myEraserObj.Active, myPenImage.Obj.Active) = (erases, !erases);
}

/// <summary>Squares that stand for clear paper, one for each dot.</summary>
public sealed class TransparentBG : Component
{
    public RawImage myRawImage;
    public Colour myLight = Colour.White, myDark = Colour.Parse("#ECE8F6");

    protected override void WhenCreated()
    {
        var squares = new Texture(2, 2, "Paper") { Smooth = false, Repeat = true };
        (squares[0, 0], squares[1, 1], squares[1, 0], squares[0, 1]) = (myLight, myLight, myDark, myDark);
        myRawImage.Texture = squares;
    }

    public void Init(int x, int y, int gridWidth, int gridHeight) => myRawImage.Part = new(x / 2f, y / 2f, gridWidth / 2f, gridHeight / 2f);
}

/// <summary>Lines between the dots; every eighth is stronger.</summary>
public sealed class DrawGrid : Element
{
    public float myLineSize = 1;
    public Colour myLineColor = Colour.Parse("#2A20502E"), myBorderColor = Colour.Parse("#2A20506E");

    /// <summary>How many dots there are each way.</summary>
    public int myCount;

    int left, low;

    public DrawGrid() => Target = false;

    /// <summary>Shows a part of a drawing, from a dot on.</summary>
    public void Init(int x, int y, int count) => (left, low, myCount) = (x, y, count);

    protected override void Paint(Painter painter)
    {
        var step = Rect.Width / Math.Max(myCount, 1);
        for (var i = 1; i < myCount; i++)
        {
            painter.Box(new(Rect.X + i * step - myLineSize / 2, Rect.Y, myLineSize, Rect.Height), Line(left + i));
            painter.Box(new(Rect.X, Rect.Y + i * step - myLineSize / 2, Rect.Width, myLineSize), Line(low + i));
        }
    }

    Colour Line(int number) => number % 8 == 0 ? myBorderColor : myLineColor;
}
