using Engine;

namespace Client;

/// <summary>
/// Finds pictures and templates whose names come from tables, players or servers. There may be none of such a name: then nothing is shown
/// and nobody complains.
/// </summary>
public static class ResourceManager
{
    public static Texture? LoadTexture(string path) => Resources.FindOptional<Texture>(path);

    /// <param name="name">The folder of the picture and its own name: "item/560".</param>
    public static Sprite? LoadSprite(string name) => Resources.FindOptional<Sprite>(name);

    /// <param name="path">Below Prefabs.</param>
    public static SceneObject? LoadPrefab(string path) => Templates.Find(path);

    /// <param name="path">Whole, from Bundles on.</param>
    public static SceneObject? LoadObj(string path) => Templates.Find(path);
}
