using Common;
using Engine;

namespace Client;

/// <summary>Base class for the tile of an image that the player has made. A click selects the image.</summary>
public abstract class PlayerImageItem : Component
{
    public RemoteImageItem myRemoteImage;
    public Toggle myBtn;

    /// <summary>Returns the player's own images of a type.</summary>
    public static List<ImageInfo> GetAll(ImageType type) =>
        [.. MeManager.MainPlayer!.ImageURLDict.Values.OfType<ImageInfo>().Where(image => image.ImageType == type)];

    protected override void WhenCreated() => myBtn.Changed += _ =>
    {
        Choose(myRemoteImage.ImageInfo!);
        // Reset the toggle, because the selection only changes once the server has confirmed it.
        myBtn.SetQuietly(myRemoteImage.IsCurrent);
    };

    public void Init(ImageInfo image)
    {
        myRemoteImage.Init(image);
        myBtn.SetQuietly(myRemoteImage.IsCurrent);
    }

    protected abstract void Choose(ImageInfo image);
}

public sealed class SpraySelectObj : PlayerImageItem
{
    protected override void Choose(ImageInfo image) => MeManager.MainPlayer!.ChangeSpray(image.Index);
}

public sealed class PhotoSelectObj : PlayerImageItem
{
    protected override void Choose(ImageInfo image) => MeManager.MainPlayer!.ChangeIcon(image.FileName);
}
