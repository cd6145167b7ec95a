using Engine;

namespace Client;

/// <summary>An atlas: a template in the folder SpriteProxy whose sprites can be loaded by its name and theirs.</summary>
public sealed class SpriteProxy : Component
{
    public Sprite[] Sprites = [];
}
