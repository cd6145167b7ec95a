using Common;
using Engine;

namespace Client;

/// <summary>The profile pictures that the player can use: the game's icons that they own, and their own photos.</summary>
public sealed class SelectIconPanel : PlayerUIBase
{
    public PlayerIconItem myIconItemPrefab;
    public PhotoSelectObj myPhotoItemPrefab;

    /// <summary>The button that adds a photo from a file. It comes after the photos, and is hidden when the limit is reached.</summary>
    public SceneObject myAddBtn;
    public SceneObject myIconSlot;

    readonly List<PlayerIconItem> myIconList = [];
    readonly List<PhotoSelectObj> myImageList = [];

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
        myAddBtn.Active = photos.Count < Const.MAX_PHOTO;
        myAddBtn.SiblingIndex = int.MaxValue;
    }

    PlayerIconItem NewIcon() => myIconItemPrefab.Obj.Copy<PlayerIconItem>(myIconSlot);
    PhotoSelectObj NewPhoto() => myPhotoItemPrefab.Obj.Copy<PhotoSelectObj>(myIconSlot);

    public void OnClose() => MeManager.MainPlayer?.NotifyClickCollection(RewardType.PlayerIcon);
}
