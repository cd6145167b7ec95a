using System.Numerics;
using Base;

namespace Engine;

/// <summary>A renderer for a sprite in the world, flat in its object's x-y plane and visible from both sides.</summary>
public sealed class SpriteRenderer : Renderer, IWorldPaintable
{
    public Sprite? Sprite;
    public Colour Colour = Colour.White;

    /// <summary>How many pixels of the texture make up one unit of the world.</summary>
    public float PixelsPerUnit = 100;

    /// <summary>The size in the world; 0 for the sprite's own size.</summary>
    public Vector2 Size;

    /// <summary>Whether the sprite is repeated over the size instead of stretched.</summary>
    public bool Tiled;

    /// <summary>The size in the world before the object's scale.</summary>
    public Vector2 DrawnSize => Size == default && Sprite != null ? Sprite.Size * UnitSize : Size;

    public override Bounds WorldBounds => new Bounds(new(-DrawnSize / 2, 0), new(DrawnSize / 2, 0)).Transform(Obj.Matrix);

    /// <summary>The size in the world of one unit of the sprite.</summary>
    float UnitSize => Sprite!.PixelsPerUnit / PixelsPerUnit;

    internal override void Collect(CameraView view)
    {
        if (Sprite != null) view.Add(this, Obj.Position, SortingOrder);
    }

    void IWorldPaintable.Paint(Painter painter, CameraView view)
    {
        painter.Transform = Matrix4x4.CreateScale(UnitSize) * Obj.Matrix;
        painter.Material = SharedMaterial;
        var size = DrawnSize / UnitSize;
        var at = new Rect(-size.X / 2, -size.Y / 2, size.X, size.Y);
        if (Tiled) painter.DrawTiled(Sprite!, at, Colour);
        else painter.DrawSprite(Sprite!, at, Colour);
    }
}
