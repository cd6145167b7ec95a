using Base;
using Engine;

namespace Client;

/// <summary>A chequered background for transparent pixels, with a square for each pixel.</summary>
public sealed class TransparentBG : Component
{
    static readonly Colour WHITE = new(0.7f, 0.7f, 0.7f), GRAY = new(0.55f, 0.55f, 0.55f);

    public RawImage myRawImage;

    protected override void WhenCreated()
    {
        var squares = new Texture(2, 2, "Paper") { Smooth = false, Repeat = true };
        (squares[0, 0], squares[1, 1], squares[1, 0], squares[0, 1]) = (WHITE, WHITE, GRAY, GRAY);
        myRawImage.Texture = squares;
    }

    public void Init(int x, int y, int gridWidth, int gridHeight) => myRawImage.Part = new(x / 2f, y / 2f, gridWidth / 2f, gridHeight / 2f);
}
