using Common;
using Engine;

namespace Client;

/// <summary>A button that adds a photo from a file and makes it the player's profile picture.</summary>
public sealed class PhotoAddBtn : Component
{
    /// <summary>Width and height of a stored photo, in pixels.</summary>
    static readonly int photoSize = PictureFile.GetMaxSide(ImageType.Photo);

    public Button myPickBtn;

    protected override void WhenCreated() => myPickBtn.Clicked += PickPhoto;

    protected override void WhenDisabled() => DeviceManager.OnPick -= AddPhoto;

    void PickPhoto()
    {
        DeviceManager.OnPick -= AddPhoto;
        DeviceManager.OnPick += AddPhoto;
        DeviceManager.Instance.OpenAlbum();
    }

    static void AddPhoto(byte[] file)
    {
        DeviceManager.OnPick -= AddPhoto;
        var player = MeManager.MainPlayer!;
        if (player.ImageURLDict.Count >= Const.MAX_IMAGE) return;
        Texture photo;
        try { photo = CropToSquare(Texture.Decode(file, "photo")).CreateResized(photoSize, photoSize); }
        catch (InvalidDataException)
        {
            ShowError();
            return;
        }
        RemoteImageManager.Instance.UploadImage(photo.ToJpeg(), ImageType.Photo, null, name => Register(player, name), ShowError);
    }

    static void Register(Player player, string name) =>
        player.UploadImage(name, [], ImageType.Photo, (reply, _) => player.ChangeIcon(reply!.ImageInfo!.FileName), ShowError);

    static void ShowError() => MessageDialog.PopupTranslated("photo_failed");

    /// <summary>Returns the largest centred square, so that resizing doesn't distort the photo.</summary>
    static Texture CropToSquare(Texture photo)
    {
        var side = Math.Min(photo.Width, photo.Height);
        var (left, bottom) = ((photo.Width - side) / 2, (photo.Height - side) / 2);
        var square = new Texture(side, side, photo.Name);
        for (var y = 0; y < side; y++) photo.Pixels.Slice((bottom + y) * photo.Width + left, side).CopyTo(square.Pixels[(y * side)..]);
        return square;
    }
}
