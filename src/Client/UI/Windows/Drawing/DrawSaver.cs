using Common;
using Engine;

namespace Client;

public interface IDrawSaver
{
    /// <summary>Saves a drawing, then calls either <paramref name="saved"/> or <paramref name="failed"/>.</summary>
    void AutoSave(Texture texture, List<int> colours, Action saved, Action failed);
}

/// <summary>Saves a drawing as a spray of the player and selects it. Saving again replaces the same spray.</summary>
/// <param name="edited">The spray that is being edited, or null for a new one.</param>
public sealed class DrawSaver(ImageInfo? edited = null) : IDrawSaver
{
    ImageInfo? myImageInfo = edited;

    public void AutoSave(Texture texture, List<int> colours, Action saved, Action failed)
    {
        var file = texture.ToPng();
        LogUtils.Info($"RawDataCount:{file.Length} , format:ARGB32, width:{texture.Width}, height:{texture.Height}");
        // The player may have deleted the spray on another computer before they continued with an interrupted drawing.
        if (myImageInfo != null && !MeManager.MainPlayer!.ImageURLDict.ContainsKey(myImageInfo.Index)) myImageInfo = null;
        var stored = myImageInfo is { } known && RemoteImageManager.IsRemote(known.FileName) ? known : null;
        RemoteImageManager.Instance.UploadImage(file, ImageType.Spray, stored?.FileName, name =>
        {
            if (stored == null) Replace(name, colours, saved, failed);
            else OperPlayerEditImage.DoOperation(stored.Index, colours, (_, _) => SelectSpray(stored, saved), failed);
        }, failed);
    }

    /// <summary>
    /// Adds a new spray. An edited copy of one of the game's own sprays replaces the original, which is deleted once the new spray is safe
    /// or, if there is no room for both, before that.
    /// </summary>
    void Replace(string name, List<int> colours, Action saved, Action failed)
    {
        var player = MeManager.MainPlayer!;
        var hasRoom = PlayerImageItem.GetAll(ImageType.Spray).Count < Const.MAX_SPRAY && player.ImageURLDict.Count < Const.MAX_IMAGE;
        if (hasRoom || myImageInfo is not { } old) Register(name, colours, saved, failed);
        else player.DeleteImage(old.Index, () =>
        {
            myImageInfo = null;
            Register(name, colours, saved, failed);
        }, failed);
    }

    void Register(string name, List<int> colours, Action saved, Action failed)
    {
        var player = MeManager.MainPlayer!;
        player.UploadImage(name, colours, ImageType.Spray, (reply, _) =>
        {
            // The old spray can also come from an earlier save that the server has answered late.
            if (myImageInfo is { } old) player.DeleteImage(old.Index, null);
            myImageInfo = reply!.ImageInfo!;
            SelectSpray(myImageInfo, saved);
        }, failed);
    }

    static void SelectSpray(ImageInfo image, Action saved)
    {
        MeManager.MainPlayer!.ChangeSpray(image.Index);
        saved();
    }
}
