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
