using System.Numerics;
using Engine;

namespace Client;

/// <summary>Slides the picture on a thing of the world, once or for ever: a plate fills while the next goods are awaited.</summary>
public sealed class UVAnimation : Component
{
    const string TextureProperty = "_MainTex";

    /// <summary>The share of its way that the picture goes in a second.</summary>
    public Vector2 mySpeed = Vector2.One;

    /// <summary>Where the way begins and ends.</summary>
    public Vector2 myRangeX = new(0, 1), myRangeY = new(0, 1);
    public bool myLoop;

    /// <summary>Whether the picture slides on while nobody sees it.</summary>
    public bool myUpdateInvisible;
    public Renderer myRenderer;

    Vector2 myPrevOffset;
    bool myStop;

    /// <summary>How much of the way is done, from 0 to 1.</summary>
    public Vector2 myOffset { get; set; }

    /// <summary>Begins anew.</summary>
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
