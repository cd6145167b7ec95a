using Engine;

namespace Client;

/// <summary>
/// Loads images and templates whose names come from tables, players or servers. If a name doesn't exist, the result is null and no error is
/// logged.
/// </summary>
public static class ResourceManager
{
    public const string SPRITE_PROXY_PATH = "SpriteProxy/";

    public static Texture? LoadTexture(string path) => Resources.FindOptional<Texture>(path);

    /// <param name="name">The folder and name of the image, such as "item/560", or an atlas and the name of one of its sprites.</param>
    public static Sprite? LoadSprite(string name) => Resources.FindOptional<Sprite>(name) ?? FindInAtlas(name);

    static Sprite? FindInAtlas(string name)
    {
        if (name.Split('/') is not [var atlas, var spriteName]) return null;
        var sprites = Templates.Find(SPRITE_PROXY_PATH + atlas)?.Get<SpriteProxy>()?.Sprites;
        return sprites?.FirstOrDefault(sprite => Path.GetFileName(sprite.Name) == spriteName);
    }

    /// <param name="path">The path below the Prefabs folder.</param>
    public static SceneObject? LoadPrefab(string path) => Templates.Find(path);

    /// <param name="path">The full path, starting with "Bundles".</param>
    public static SceneObject? LoadObj(string path) => Templates.Find(path);
}
