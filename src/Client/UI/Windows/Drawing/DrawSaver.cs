using Common;
using Engine;

namespace Client;

/// <summary>Keeps drawings.</summary>
public interface IDrawSaver
{
    /// <summary>Calls one of the two when it is done.</summary>
    void AutoSave(Texture texture, List<int> colors, Action saved, Action failed);
}

/// <summary>Keeps a drawing as a spray of the player, who uses it from then on. Saved again, it takes its own place.</summary>
/// <param name="edited">The spray that is worked on; none for a new one.</param>
public sealed class DrawSaver(ImageInfo? edited = null) : IDrawSaver
{
    ImageInfo? myImageInfo = edited;

    public void AutoSave(Texture texture, List<int> colors, Action saved, Action failed)
    {
        var file = texture.ToPng();
        LogUtils.Info($"RawDataCount:{file.Length} , format:ARGB32, width:{texture.Width}, height:{texture.Height}");
        var stored = myImageInfo is { } known && RemoteImageManager.IsRemote(known.FileName) ? known : null;
        RemoteImageManager.Instance.UploadImage(file, ImageType.Spray, stored?.FileName, name =>
        {
            if (stored == null) Replace(name, colors, saved, failed);
            else OperPlayerEditImage.DoOperation(stored.Index, colors, (_, _) => Use(stored, saved), failed);
        }, failed);
    }

    /// <summary>
    /// A spray of the game that was worked on makes room for the new one: before it comes if there is none, else when it is safe.
    /// </summary>
    void Replace(string name, List<int> colors, Action saved, Action failed)
    {
        if (myImageInfo is not { } old)
        {
            Register(name, colors, saved, failed);
            return;
        }
        var player = MeManager.MainPlayer!;
        var hasRoom = PlayerImageItem.All(ImageType.Spray).Count < Const.MAX_SPRAY && player.ImageURLDict.Count < Const.MAX_IMAGE;
        if (!hasRoom) player.DeleteImage(old.Index, () => Register(name, colors, saved, failed), failed);
        else Register(name, colors, () =>
        {
            player.DeleteImage(old.Index, null);
            saved();
        }, failed);
    }

    void Register(string name, List<int> colors, Action saved, Action failed) =>
        MeManager.MainPlayer!.UploadImage(name, colors, ImageType.Spray, (reply, _) =>
        {
            myImageInfo = reply!.ImageInfo!;
            Use(myImageInfo, saved);
        }, failed);

    static void Use(ImageInfo image, Action saved)
    {
        MeManager.MainPlayer!.ChangeSpray(image.Index);
        saved();
    }
}
