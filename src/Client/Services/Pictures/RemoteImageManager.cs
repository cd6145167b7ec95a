using Common;
using Engine;

namespace Client;

/// <summary>
/// The pictures that players have made. What was loaded once stays in memory, until it is replaced or deleted; sprays of others stay for a
/// match. Names and files come from other players: those of another form are refused.
/// </summary>
public sealed class RemoteImageManager : Component
{
    /// <summary>By name and size.</summary>
    readonly Dictionary<string, Texture> textures = [];
    readonly OSSManager myOSSManager = new();

    public static RemoteImageManager Instance { get; private set; } = null!;

    protected override void WhenCreated() => Instance = this;
    protected override void EachFrame() => myOSSManager.Update();

    /// <summary>Whether a name means a player's own picture, rather than one of the game's.</summary>
    public static bool IsRemote(string name) => name.Contains("remote");

    /// <exception cref="InvalidDataException">It is no picture, or too large for one of a player.</exception>
    public static Texture Decode(byte[] file, string name)
    {
        if (PictureFile.IsValid(file, PictureFile.LongestSide(ImageType.Photo))) return Texture.Decode(file, name);
        throw new InvalidDataException($"The picture {name} is damaged, or too large for one of a player.");
    }

    /// <param name="callback">Isn't called when the picture doesn't come.</param>
    public void GetImage(string fileName, ImageType imageType, int width, int height, Action<Texture> callback)
    {
        LogUtils.Info($"RemoteImageManager Start GetImage {fileName}...");
        if (!PictureName.IsValid(fileName))
        {
            LogUtils.Error($"There is no picture of the name \"{fileName}\".");
            return;
        }
        var key = GetKey(fileName, width, height);
        if (textures.TryGetValue(key, out var known))
        {
            LogUtils.Info($"RemoteImageManager Get Local Image {fileName}");
            callback(known);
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

    /// <param name="fileName">The picture to replace; none for a new one.</param>
    /// <param name="callback">Gets the name under which it is stored.</param>
    public void UploadImage(byte[] textureData, ImageType imageType, string? fileName, Action<string> callback, Action? failedCallback)
    {
        if (string.IsNullOrEmpty(fileName))
        {
            var channel = ChannelManager.Instance;
            var now = Host.Current.Time.GetLocalNow();
            fileName = PictureName.Make(channel.CurrentServer.id, channel.Version, MeManager.MainPlayer!.Id, imageType, now);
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

    /// <summary>A match is over: what others sprayed there isn't seen again.</summary>
    public void ReleaseOtherPlayersSprays()
    {
        var own = MeManager.MainPlayer?.Id;
        foreach (var (key, picture) in textures)
            if (PictureName.TypeOf(picture.Name) == ImageType.Spray && PictureName.OwnerOf(picture.Name) != own) textures.Remove(key);
    }

    public static string GetKey(string fileName, int width, int height) =>
        width == 0 && height == 0 ? fileName : $"{fileName}_{width}_{height}";

    /// <summary>Lets go of a picture in all its sizes.</summary>
    void RemoveFromCache(string fileName)
    {
        foreach (var key in textures.Keys)
            if (key.StartsWith(fileName, StringComparison.Ordinal)) textures.Remove(key);
    }
}
