using Common;
using Engine;

namespace Client;

/// <summary>One of the player's own images. A click selects it, and the selected image can be edited or deleted.</summary>
public sealed class PlayerImageItem : Component
{
    public RemoteImageItem myRemoteImage;
    public Toggle myBtn;

    /// <summary>Returns the player's own images of a type.</summary>
    public static List<ImageInfo> GetAll(ImageType type) =>
        [.. MeManager.MainPlayer!.ImageURLDict.Values.OfType<ImageInfo>().Where(image => image.ImageType == type)];

    protected override void WhenCreated()
    {
        myBtn.Changed += _ => Choose();
        if (myRemoteImage.myEditBtn != null) myRemoteImage.myEditBtn.Clicked += Edit;
    }

    public void Init(ImageInfo image)
    {
        myRemoteImage.Init(image);
        myBtn.SetQuietly(myRemoteImage.IsCurrent);
    }

    void Choose()
    {
        var image = myRemoteImage.ImageInfo!;
        if (image.ImageType == ImageType.Spray) MeManager.MainPlayer!.ChangeSpray(image.Index);
        else MeManager.MainPlayer!.ChangeIcon(image.FileName);
        // Reset the toggle, because the selection only changes once the server has confirmed it.
        myBtn.SetQuietly(myRemoteImage.IsCurrent);
    }

    void Edit()
    {
        var image = myRemoteImage.ImageInfo!;
        var texture = myRemoteImage.myRemoteIcon.myIcon.Texture;
        if (DrawImage.CheckSize(texture)) DrawPanel.Popup(texture!, image.Colors, new DrawSaver(image));
        else DrawPanel.Popup(Const.IMAGE_DEFAULT_SIZE, new DrawSaver(image));
    }
}
