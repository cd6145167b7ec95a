using Common;
using Engine;

namespace Client;

/// <summary>
/// Loads and stores the images that players have made. A loaded image stays in memory until it is replaced or deleted; other players'
/// sprays stay for one match. Names and files come from other players, so invalid ones are rejected.
/// </summary>
public sealed class RemoteImageManager : Component
{
    /// <summary>The key consists of name and size.</summary>
    readonly Dictionary<string, Texture> textures = [];
    readonly OSSManager myOSSManager = new();

    public static RemoteImageManager Instance { get; private set; } = null!;

    protected override void WhenCreated() => Instance = this;
    protected override void EachFrame() => myOSSManager.Update();

    /// <summary>Returns whether a name refers to an image made by a player, not to a built-in one.</summary>
    public static bool IsRemote(string name) => name.Contains("remote");

    /// <exception cref="InvalidDataException">The file isn't an image or is too large for one made by a player.</exception>
    public static Texture Decode(byte[] file, string name)
    {
        if (PictureFile.IsValid(file, PictureFile.GetMaxSide(ImageType.Photo))) return Texture.Decode(file, name);
        throw new InvalidDataException($"The image {name} is damaged, or larger than players' images may be.");
    }

    /// <param name="callback">Not called if the image can't be loaded.</param>
    public void GetImage(string fileName, ImageType imageType, int width, int height, Action<Texture> callback)
    {
        LogUtils.Info($"RemoteImageManager Start GetImage {fileName}...");
        if (!PictureName.IsValid(fileName))
        {
            LogUtils.Error($"\"{fileName}\" is not a valid image name.");
            return;
        }
        var key = GetKey(fileName, width, height);
        if (textures.TryGetValue(key, out var cached))
        {
            LogUtils.Info($"RemoteImageManager Get Local Image {fileName}");
            callback(cached);
            return;
        }
        LogUtils.Info("RemoteImageManager Get Remote Image");
        myOSSManager.DownloadImage(fileName, width, height, texture =>
        {
            texture.Smooth = imageType != ImageType.Spray;
            textures[key] = texture;
            callback(texture);
        });
    }

    /// <param name="fileName">The image to replace, or null for a new one.</param>
    /// <param name="callback">Receives the name under which the image is stored.</param>
    public void UploadImage(byte[] textureData, ImageType imageType, string? fileName, Action<string> callback, Action? failedCallback)
    {
        if (string.IsNullOrEmpty(fileName))
        {
            var channel = ChannelManager.Instance;
            var now = Host.Current.Time.GetLocalNow();
            fileName = PictureName.Create(channel.CurrentServer.id, channel.Version, MeManager.MainPlayer!.Id, imageType, now);
        }
        LogUtils.Info("RemoteImageManager Start UploadImage...");
        myOSSManager.UploadImage(fileName, textureData, () =>
        {
            RemoveFromCache(fileName);
            callback(fileName);
        }, failedCallback);
    }

    public void DeleteImage(string fileName, Action? callback)
    {
        LogUtils.Info("RemoteImageManager Start DeleteImage...");
        myOSSManager.DeleteImage(fileName, () =>
        {
            RemoveFromCache(fileName);
            callback?.Invoke();
        });
    }

    /// <summary>Called after a match, because the sprays of its players aren't shown again.</summary>
    public void ReleaseOtherPlayersSprays()
    {
        var playerId = MeManager.MainPlayer?.Id;
        foreach (var (key, texture) in textures)
            if (PictureName.GetImageType(texture.Name) == ImageType.Spray && PictureName.GetOwnerId(texture.Name) != playerId)
                textures.Remove(key);
    }

    public static string GetKey(string fileName, int width, int height) =>
        width == 0 && height == 0 ? fileName : $"{fileName}_{width}_{height}";

    /// <summary>Removes an image in all its sizes.</summary>
    void RemoveFromCache(string fileName)
    {
        foreach (var key in textures.Keys)
            if (key.StartsWith(fileName, StringComparison.Ordinal)) textures.Remove(key);
    }
}
