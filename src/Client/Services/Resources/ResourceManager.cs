using Engine;

namespace Client;

/// <summary>
/// Loads images and templates whose names come from tables, players or servers. If a name doesn't exist, the result is null and no error is
/// logged.
/// </summary>
public static class ResourceManager
{
    public static Texture? LoadTexture(string path) => Resources.FindOptional<Texture>(path);

    /// <param name="name">The folder and name of the image, such as "item/560".</param>
    public static Sprite? LoadSprite(string name) => Resources.FindOptional<Sprite>(name);

    /// <param name="path">The path below the Prefabs folder.</param>
    public static SceneObject? LoadPrefab(string path) => Templates.Find(path);

    /// <param name="path">The full path, starting with "Bundles".</param>
    public static SceneObject? LoadObj(string path) => Templates.Find(path);
}
