using System.Numerics;

namespace Engine;

/// <summary>A part of a texture, with the size at which it is drawn and the edges that aren't stretched.</summary>
public sealed class Sprite : IResource<Sprite>
{
    static string IResource<Sprite>.Folder => "Image";

    static Sprite? IResource<Sprite>.Load(string path)
    {
        if (Resources.Find<Texture>(path) is not { } texture) return null;
        return SpriteMetadata.ForFolder(path[..path.LastIndexOf('/')]).CreateSprite(Path.GetFileName(path), texture);
    }

    public Sprite(Texture texture, Rect? part = null, float pixelsPerUnit = 1)
    {
        Texture = texture;
        Part = part ?? Rect.Unit;
        PixelsPerUnit = pixelsPerUnit;
        Name = texture.Name;
    }

    public string Name { get; init; }
    public Texture Texture { get; }

    /// <summary>The part of the texture, from 0 to 1 in each direction.</summary>
    public Rect Part { get; }

    /// <summary>How many pixels of the texture make up one unit of <see cref="Size"/>.</summary>
    public float PixelsPerUnit { get; }

    /// <summary>The natural size, including shadow and rim.</summary>
    public Vector2 Size => new Vector2(Texture.Width * Part.Width, Texture.Height * Part.Height) / PixelsPerUnit;

    /// <summary>The widths, in units, of the edges that keep their size when the sprite is drawn larger; 0 for a plain image.</summary>
    public EdgeWidths Slices { get; init; }

    /// <summary>How far the shadow or rim extends beyond the element's rectangle.</summary>
    public EdgeWidths Overhang { get; init; }

    public bool IsSliced => Slices != default;

    public override string ToString() => Name;
}
