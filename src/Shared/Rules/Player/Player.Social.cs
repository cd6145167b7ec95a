using System.Text.Json;

namespace Common;

/// <summary>A player's acquaintances, images and profile.</summary>
public sealed partial class Player
{
    public event Action? OnNameChanged, OnIconChanged, OnSprayChanged, OnGenderChanged, OnImageUpdate, OnGameDataUpdate;
    public event Action? OnCommonEmojiUpdate;

    // The client calls these once the server has accepted its requests.
    public void HandleNameChangeSuccess() => OnNameChanged?.Invoke();
    public void HandleIconChangeSuccess() => OnIconChanged?.Invoke();
    public void HandleSprayChangeSuccess() => OnSprayChanged?.Invoke();
    public void HandleGenderChangeSuccess() => OnGenderChanged?.Invoke();
    public void HandleImageUpdateSuccess() => OnImageUpdate?.Invoke();
    public void NotifyGameDataUpdate() => OnGameDataUpdate?.Invoke();

    /// <summary>Moves a player to the front of the list of recently met players.</summary>
    public void AddRecentlyPlayer(int playerId) => MoveToFront(RecentlyPlayerList, playerId, Const.RECENTLY_MAX);

    /// <summary>
    /// Moves an emotion to the front of the recently used emotions. Listeners to <see cref="OnCommonEmojiUpdate"/> can store the list on
    /// the device.
    /// </summary>
    public void NotifyCommonEmoji(int emotionId)
    {
        if (CommonEmojiIds is [var first, ..] && first == emotionId) return;
        MoveToFront(CommonEmojiIds, emotionId, Const.MAX_COMMON_EMOJI_COUNT);
        OnCommonEmojiUpdate?.Invoke();
    }

    /// <summary>Returns the recently used emotions as a string, to store them on the device.</summary>
    public string SaveCommonEmoji() => JsonSerializer.Serialize(CommonEmojiIds);

    /// <summary>
    /// Loads the string from <see cref="SaveCommonEmoji"/>, without emotions that the player no longer owns. An invalid string gives an
    /// empty list.
    /// </summary>
    public void LoadCommonEmoji(string? saved)
    {
        CommonEmojiIds = [];
        if (string.IsNullOrEmpty(saved)) return;
        try
        {
            var ids = JsonSerializer.Deserialize<List<int>>(saved) ?? [];
            CommonEmojiIds = ids.FindAll(id => ActiveEmotionIds.Contains(id) || ActiveAnimationIds.Contains(id));
        }
        catch (JsonException) { }
    }

    static void MoveToFront(List<int> list, int id, int maxCount)
    {
        list.Remove(id);
        list.Insert(0, id);
        if (list.Count > maxCount) list.RemoveRange(maxCount, list.Count - maxCount);
    }

    /// <summary>Adds an image with the next index.</summary>
    public ImageInfo AddImage(string fileName, List<int> colors, ImageType imageType, bool verify)
    {
        ImageMaxIndex++;
        var image = new ImageInfo { ImageType = imageType, FileName = fileName, Index = ImageMaxIndex, Verify = verify, Colors = colors };
        ImageURLDict[ImageMaxIndex] = image;
        return image;
    }

    /// <summary>Returns the path of the built-in image for an icon.</summary>
    public static string IconName(int iconId) => $"PlayerIcon/pi{iconId % 1000}";

    /// <summary>
    /// Removes an image. If it was the spray in use, the next spray replaces it. If it was the player's photo, another photo or a built-in
    /// image replaces it.
    /// </summary>
    /// <returns>Whether the image existed.</returns>
    public bool RemoveImage(int index)
    {
        if (!ImageURLDict.Remove(index, out var removed)) return false;
        if (removed!.FileName == Icon)
            Icon = GetImages(ImageType.Photo).FirstOrDefault()?.FileName ?? IconName(ActivePlayerIconIds.FirstOrDefault());
        if (SprayIndex == index)
        {
            var sprays = GetImages(ImageType.Spray).Select(image => image.Index).Order().ToList();
            var next = sprays.Find(other => other > index);
            SprayIndex = next > 0 ? next : sprays.LastOrDefault();
        }
        return true;
    }

    IEnumerable<ImageInfo> GetImages(ImageType type) => ImageURLDict.Values.OfType<ImageInfo>().Where(image => image.ImageType == type);

    public void EditImage(int index, List<int> colors)
    {
        if (ImageURLDict.GetValueOrDefault(index) is { } image) image.Colors = colors;
    }
}
