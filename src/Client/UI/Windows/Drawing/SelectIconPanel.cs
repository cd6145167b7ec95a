using Common;
using Engine;

namespace Client;

/// <summary>The profile pictures that the player can use: the game's icons that they own, and their own photos.</summary>
public sealed class SelectIconPanel : PlayerUIBase
{
    /// <summary>Width and height of a stored photo, in pixels.</summary>
    static readonly int photoSize = PictureFile.GetMaxSide(ImageType.Photo);

    public PlayerIconItem myIconItemPrefab;
    public PlayerImageItem myPhotoItemPrefab;

    /// <summary>The button that adds a photo from a file. It comes after the photos, and is hidden when the limit is reached.</summary>
    public Button myAddBtn;
    public SceneObject myIconSlot;

    readonly List<PlayerIconItem> myIconList = [];
    readonly List<PlayerImageItem> myImageList = [];

    protected override void WhenCreated() => myAddBtn.Clicked += PickPhoto;

    protected override void HandlePlayerUpdate() => Refresh();

    protected override void SubscribeTo(Player player)
    {
        this.Listen(player, nameof(player.OnIconChanged), Refresh);
        this.Listen(player, nameof(player.OnCollectionActive), Refresh);
        this.Listen(player, nameof(player.OnNewCollectionUpdate), Refresh);
        this.Listen(player, nameof(player.OnImageUpdate), Refresh);
    }

    void Refresh()
    {
        var player = MeManager.MainPlayer!;
        myIconList.Fill(player.ActivePlayerIconIds, NewIcon, (item, id) => item.Init(Player.IconName(id), player.IsNewCollection(id)));
        var photos = PlayerImageItem.GetAll(ImageType.Photo);
        myImageList.Fill(photos, NewPhoto, static (item, photo) => item.Init(photo));
        myAddBtn.Obj.Active = photos.Count < Const.MAX_PHOTO;
        myAddBtn.Obj.SiblingIndex = int.MaxValue;
    }

    PlayerIconItem NewIcon() => myIconItemPrefab.Obj.Copy<PlayerIconItem>(myIconSlot);
    PlayerImageItem NewPhoto() => myPhotoItemPrefab.Obj.Copy<PlayerImageItem>(myIconSlot);

    public void OnClose() => MeManager.MainPlayer?.NotifyClickCollection(RewardType.PlayerIcon);

    // ---- photos

    void PickPhoto()
    {
        DeviceManager.OnPick -= AddPhoto;
        DeviceManager.OnPick += AddPhoto;
        DeviceManager.Instance.OpenAlbum();
    }

    protected override void WhenDisabled() => DeviceManager.OnPick -= AddPhoto;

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
