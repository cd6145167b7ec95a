using System.Numerics;
using Base;

namespace Engine;

/// <summary>Shows a sprite in the world, flat in its object's x and y, seen from both sides.</summary>
public sealed class SpriteRenderer : Renderer, IWorldPaintable
{
    public Sprite? Sprite;
    public Colour Colour = Colour.White;

    /// <summary>How many dots of the picture make one unit of the world.</summary>
    public float PixelsPerUnit = 100;

    /// <summary>The size in the world; 0 takes the sprite's own.</summary>
    public Vector2 Size;

    /// <summary>Repeats the sprite over the size rather than stretching it.</summary>
    public bool Tiled;

    /// <summary>The size in the world before the object's scale.</summary>
    public Vector2 DrawnSize => Size == default && Sprite != null ? Sprite.Size * UnitSize : Size;

    public override Bounds WorldBounds => new Bounds(new(-DrawnSize / 2, 0), new(DrawnSize / 2, 0)).Transform(Obj.Matrix);

    /// <summary>How large a unit of the sprite is in the world.</summary>
    float UnitSize => Sprite!.PixelsPerUnit / PixelsPerUnit;

    internal override void Collect(CameraView view)
    {
        if (Sprite != null) view.Add(this, Obj.Position, SortingOrder);
    }

    void IWorldPaintable.Paint(Painter painter, CameraView view)
    {
        painter.Place = Matrix4x4.CreateScale(UnitSize) * Obj.Matrix;
        painter.Material = SharedMaterial;
        var size = DrawnSize / UnitSize;
        var at = new Rect(-size.X / 2, -size.Y / 2, size.X, size.Y);
        if (Tiled) painter.DrawTiled(Sprite!, at, Colour);
        else painter.DrawSprite(Sprite!, at, Colour);
    }
}
