using Common;
using Engine;

namespace Client;

/// <summary>The player's sprays, up to <see cref="Const.MAX_SPRAY"/>. The selected one can be edited.</summary>
public sealed class DrawImageListPanel : PlayerUIBase
{
    public SpraySelectObj myPrefab;

    /// <summary><see cref="myAddBtn"/> comes after the existing sprays, and is hidden when the limit is reached.</summary>
    public SceneObject myGrid, myAddBtn;

    readonly List<SpraySelectObj> myItemList = [];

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
        myAddBtn.Active = sprays.Count < Const.MAX_SPRAY;
        myAddBtn.SiblingIndex = int.MaxValue;
    }

    SpraySelectObj NewItem() => myPrefab.Obj.Copy<SpraySelectObj>(myGrid);
}
