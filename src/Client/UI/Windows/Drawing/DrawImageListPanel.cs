using Common;
using Engine;

namespace Client;

/// <summary>The player's sprays, up to <see cref="Const.MAX_SPRAY"/>. The selected one can be edited.</summary>
public sealed class DrawImageListPanel : PlayerUIBase
{
    public PlayerImageItem myPrefab;
    public SceneObject myGrid;

    /// <summary>The button for a new spray. It comes after the existing sprays, and is hidden when the limit is reached.</summary>
    public Button myAddBtn;

    readonly List<PlayerImageItem> myItemList = [];

    protected override void WhenCreated() => myAddBtn.Clicked += static () => ImageResulutionDialog.Open(StartDrawing);

    static void StartDrawing(int size) => DrawPanel.Popup(size, new DrawSaver());

    protected override void HandlePlayerUpdate() => Refresh();

    protected override void SubscribeTo(Player player)
    {
        this.Listen(player, nameof(player.OnImageUpdate), Refresh);
        this.Listen(player, nameof(player.OnSprayChanged), Refresh);
    }

    public void Refresh()
    {
        var sprays = PlayerImageItem.GetAll(ImageType.Spray);
        myItemList.Fill([.. sprays.Take(Const.MAX_SPRAY)], NewItem, static (item, spray) => item.Init(spray));
        myAddBtn.Obj.Active = sprays.Count < Const.MAX_SPRAY;
        myAddBtn.Obj.SiblingIndex = int.MaxValue;
    }

    PlayerImageItem NewItem() => myPrefab.Obj.Copy<PlayerImageItem>(myGrid);
}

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

/// <summary>A dialog for the resolution of a new drawing. Each button shows the same example image at its resolution.</summary>
public sealed class ImageResulutionDialog : Component
{
    public List<Button> myButtonList;
    public Texture myExample;

    Action<int>? myCallback;

    /// <param name="chosen">Called with the width and height of the drawing in pixels.</param>
    public static void Open(Action<int> chosen) => WindowManager.Open<ImageResulutionDialog>().myCallback = chosen;

    protected override void WhenCreated()
    {
        foreach (var (button, size) in myButtonList.Zip(Const.SUPPORT_RESULUTION))
        {
            var preview = myExample.CreateResized(size, size);
            preview.Smooth = false;
            button.Obj.FindInChildren<RawImage>()!.Texture = preview;
            button.Clicked += () =>
            {
                WindowManager.Instance.Close(Obj);
                myCallback?.Invoke(size);
            };
        }
    }
}
