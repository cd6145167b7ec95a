using System.Text.Json;

namespace Common;

/// <summary>The people that a player meets, his pictures, and what he tells of himself.</summary>
public sealed partial class Player
{
    public event Action? OnNameChanged, OnIconChanged, OnSprayChanged, OnGenderChanged, OnImageUpdate, OnGameDataUpdate;
    public event Action? OnCommonEmojiUpdate;

    // The client's requests raise these once the server has agreed.
    public void HandleNameChangeSuccess() => OnNameChanged?.Invoke();
    public void HandleIconChangeSuccess() => OnIconChanged?.Invoke();
    public void HandleSprayChangeSuccess() => OnSprayChanged?.Invoke();
    public void HandleGenderChangeSuccess() => OnGenderChanged?.Invoke();
    public void HandleImageUpdateSuccess() => OnImageUpdate?.Invoke();
    public void NotifyGameDataUpdate() => OnGameDataUpdate?.Invoke();

    /// <summary>Puts a player first among those met lately.</summary>
    public void AddRecentlyPlayer(int playerId) => MoveToFront(RecentlyPlayerList, playerId, Const.RECENTLY_MAX);

    /// <summary>Puts an emotion first among those used last. Whoever keeps them listens to <see cref="OnCommonEmojiUpdate"/>.</summary>
    public void NotifyCommonEmoji(int emotionId)
    {
        if (CommonEmojiIds is [var first, ..] && first == emotionId) return;
        MoveToFront(CommonEmojiIds, emotionId, Const.MAX_COMMON_EMOJI_COUNT);
        OnCommonEmojiUpdate?.Invoke();
    }

    /// <summary>The text under which the device keeps the emotions used last.</summary>
    public string SaveCommonEmoji() => JsonSerializer.Serialize(CommonEmojiIds);

    /// <summary>Takes them from that text, but for those that he doesn't own any more. An unreadable text gives none.</summary>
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

    static void MoveToFront(List<int> list, int id, int longest)
    {
        list.Remove(id);
        list.Insert(0, id);
        if (list.Count > longest) list.RemoveRange(longest, list.Count - longest);
    }

    /// <summary>Keeps a new picture under the next index.</summary>
    public ImageInfo AddImage(string fileName, List<int> colors, ImageType imageType, bool verify)
    {
        ImageMaxIndex++;
        var image = new ImageInfo { ImageType = imageType, FileName = fileName, Index = ImageMaxIndex, Verify = verify, Colors = colors };
        ImageURLDict[ImageMaxIndex] = image;
        return image;
    }

    /// <summary>The picture of the game that an icon stands for.</summary>
    public static string IconName(int iconId) => $"PlayerIcon/pi{iconId % 1000}";

    /// <summary>
    /// Takes a picture away. In place of the spray that he uses comes the next one, and in place of the photo that he shows another one or
    /// a picture of the game.
    /// </summary>
    /// <returns>Whether there was one.</returns>
    public bool RemoveImage(int index)
    {
        if (!ImageURLDict.Remove(index, out var removed)) return false;
        if (removed!.FileName == Icon)
            Icon = ImagesOf(ImageType.Photo).FirstOrDefault()?.FileName ?? IconName(ActivePlayerIconIds.FirstOrDefault());
        if (SprayIndex == index)
        {
            var sprays = ImagesOf(ImageType.Spray).Select(image => image.Index).Order().ToList();
            var next = sprays.Find(other => other > index);
            SprayIndex = next > 0 ? next : sprays.LastOrDefault();
        }
        return true;
    }

    IEnumerable<ImageInfo> ImagesOf(ImageType type) => ImageURLDict.Values.OfType<ImageInfo>().Where(image => image.ImageType == type);

    public void EditImage(int index, List<int> colors)
    {
        if (ImageURLDict.GetValueOrDefault(index) is { } image) image.Colors = colors;
    }
}
