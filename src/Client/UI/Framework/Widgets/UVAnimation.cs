using System.Numerics;
using Engine;

namespace Client;

/// <summary>Animation that moves an object's texture, once or in a loop, for example to show the time until a delivery.</summary>
public sealed class UVAnimation : Component
{
    const string TextureProperty = "_MainTex";

    /// <summary>Fraction of the range that the texture moves per second.</summary>
    public Vector2 mySpeed = Vector2.One;

    /// <summary>Range of the texture offset on each axis: X is the offset at the start, Y the offset at the end.</summary>
    public Vector2 myRangeX = new(0, 1), myRangeY = new(0, 1);
    public bool myLoop;

    /// <summary>Whether the animation continues while the object isn't visible.</summary>
    public bool myUpdateInvisible;
    public Renderer myRenderer;

    Vector2 myPrevOffset;
    bool myStop;

    /// <summary>Progress on each axis, from 0 to 1.</summary>
    public Vector2 myOffset { get; set; }

    /// <summary>Restarts the animation.</summary>
    public void Reset() => (myOffset, myStop) = (Vector2.Zero, false);

    public void Stop() => myStop = true;

    protected override void EachFrame()
    {
        if (myStop || !myUpdateInvisible && !myRenderer.IsVisible) return;
        myOffset += mySpeed * Time.Delta;
        if (myLoop) myOffset -= new Vector2(MathF.Floor(myOffset.X), MathF.Floor(myOffset.Y));
        else
        {
            myOffset = Vector2.Clamp(myOffset, Vector2.Zero, Vector2.One);
            myStop = myOffset == myPrevOffset && Time.Delta > 0;
        }
        myPrevOffset = myOffset;
        var x = float.Lerp(myRangeX.X, myRangeX.Y, myOffset.X);
        var y = float.Lerp(myRangeY.X, myRangeY.Y, myOffset.Y);
        myRenderer.Material?.SetTextureOffset(TextureProperty, new(x, y));
    }
}
