using Common;
using Engine;

namespace Client;

/// <summary>The sprays that the player has drawn. The chosen one can be drawn on; there is room for a few.</summary>
public sealed class DrawImageListPanel : PlayerUIBase
{
    public PlayerImageItem myPrefab;
    public SceneObject myGrid;

    /// <summary>Begins a new one. It stands behind the others while there is room.</summary>
    public Button myAddBtn;

    readonly List<PlayerImageItem> myItemList = [];

    protected override void WhenCreated() => myAddBtn.Clicked += static () => ImageResulutionDialog.Open(Begin);

    static void Begin(int size) => DrawPanel.Popup(size, new DrawSaver());

    protected override void HandlePlayerUpdate() => Refresh();

    protected override void Follow(Player player)
    {
        this.Listen(player, nameof(player.OnImageUpdate), Refresh);
        this.Listen(player, nameof(player.OnSprayChanged), Refresh);
    }

    public void Refresh()
    {
        var sprays = PlayerImageItem.All(ImageType.Spray);
        myItemList.Fill([.. sprays.Take(Const.MAX_SPRAY)], NewItem, static (item, spray) => item.Init(spray));
        myAddBtn.Obj.Active = sprays.Count < Const.MAX_SPRAY;
        myAddBtn.Obj.SiblingIndex = int.MaxValue;
    }

    PlayerImageItem NewItem() => myPrefab.Obj.Copy<PlayerImageItem>(myGrid);
}

/// <summary>One of the player's own pictures. A click uses it; the one in use can be changed or deleted.</summary>
public sealed class PlayerImageItem : Component
{
    public RemoteImageItem myRemoteImage;
    public Toggle myBtn;

    /// <summary>The player's own pictures of a kind.</summary>
    public static List<ImageInfo> All(ImageType type) =>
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
        // It is marked when the server has agreed.
        myBtn.SetQuietly(myRemoteImage.IsCurrent);
    }

    void Edit()
    {
        var image = myRemoteImage.ImageInfo!;
        var shown = myRemoteImage.myRemoteIcon.myIcon.Texture;
        if (DrawImage.CheckSize(shown)) DrawPanel.Popup(shown!, image.Colors, new DrawSaver(image));
        else DrawPanel.Popup(Const.IMAGE_DEFAULT_SIZE, new DrawSaver(image));
    }
}

/// <summary>Asks how fine a new drawing shall be, and shows the same picture in each way.</summary>
public sealed class ImageResulutionDialog : Component
{
    public List<Button> myButtonList;
    public Texture myExample;

    Action<int>? myCallback;

    /// <param name="chosen">Gets the dots of an edge.</param>
    public static void Open(Action<int> chosen) => WindowManager.Open<ImageResulutionDialog>().myCallback = chosen;

    protected override void WhenCreated()
    {
        foreach (var (button, size) in myButtonList.Zip(Const.SUPPORT_RESULUTION))
        {
            var drawn = myExample.CreateResized(size, size);
            drawn.Smooth = false;
            button.Obj.FindInChildren<RawImage>()!.Texture = drawn;
            button.Clicked += () =>
            {
                WindowManager.Instance.Close(Obj);
                myCallback?.Invoke(size);
            };
        }
    }
}
